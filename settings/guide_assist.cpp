/*
 * Opens the guide popup at one topic after the pictures of all topics have been preloaded. The
 * caller's callback waits in a file-wide variable, and Complete hands it the result when the popup
 * closes, or at once when there are no topics. The port offers the same opening to callers that
 * don't need the result.
 */
#include "settings/guide_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "content/preload.h"
#include "foundation/log.h"
#include "settings/screens/guide_popup.h"

namespace {

std::function<void(bool)> completed;  // of whoever opened it last

const bool isFilled = [] {
  Ports::GuideAssist_Open = [](Ports::GuideType type, std::function<void()> closed) {
    GuideAssist::Open(GuideAssist::GuideType(type), [closed](bool) {
      if (closed) closed();
    });
  };
  return true;
}();

void Complete(bool isOk) {
  LoadingIndicator::Complete();
  // The variable is emptied before the call, so a callback that opens the guide again keeps the
  // new one it stored.
  if (auto tell = std::exchange(completed, nullptr)) tell(isOk);
}

Shared<GuideControl::Data> FindTopic(int16_t code) {
  if (auto topic = GuideControl::Find(code)) return topic;
  // An unknown code falls back to the first topic of the first group. Topics() can't be empty
  // there, as a group is listed only after one of its topics was stored.
  auto& groups = GuideControl::MenuList();
  return groups.empty() ? nullptr : GuideControl::Topics(groups.front()).front();
}

}  // namespace

void GuideAssist::Open(GuideType type, std::function<void(bool)> closed) {
  completed = std::move(closed);
  auto topic = FindTopic(int16_t(type));
  if (!topic) {
    DebugX::LogWarning("The guide has no topics");
    return Complete(false);
  }
  AssetControl::DownloadPaths pictures;
  for (auto& each : GuideControl::All())
    for (auto& item : each->ContentsList()) pictures.push_back(item.image);
  LoadingIndicator::Active();
  AssetControl::PreloadTexture(pictures, [topic] {
    auto params = std::make_shared<GuidePopup::Params>();
    params->title = LocaleControl::GetString(31015009);
    params->topic = topic;
    ViewControl::OpenPopup("Custom/Popup_Guide", params, ViewControl::TellingIsOk(&Complete));
    LoadingIndicator::Complete();
  });
}
