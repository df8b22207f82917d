#include "settings/update_notice_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "settings/screens/update_notice_popup.h"
#include "settings/update_notice_control.h"

namespace {

using Completed = std::function<void(bool)>;

struct State {
  Completed completed;
  int32_t number = 0;  // of the present showing; 0: there is none
} state;

int32_t showings = 0;

const bool isFilled = [] {
  Ports::UpdateNoticeAssist_Open = [](bool isForce, bool checkBoxActive, std::function<void()> closed) {
    UpdateNoticeAssist::Open(isForce, checkBoxActive, [closed](bool) {
      if (closed) closed();
    });
  };
  return true;
}();

Shared<UpdateNoticePopup::Params> MakeParams(bool checkBoxActive) {
  auto params = std::make_shared<UpdateNoticePopup::Params>();
  params->icon = T(127101001);
  params->title = T(127102001);
  params->todayCheckBoxActive = checkBoxActive;
  params->todayCheckBoxLabel = T(63215001);
  params->closeToggle = &UpdateNoticeControl::TodayCheckSave;
  params->refreshTime = float(UpdateNoticeControl::RefreshTime);
  params->pageJumpComplete = [](int) { SoundFx::Play(AssetControl::SOUND_SLIDEGROUPLIST); };
  for (auto& card : UpdateNoticeControl::DisplayList())
    params->cellParams.push_back({card->ImagePath, card->model.title, card->model.description});
  return params;
}

void Complete(int32_t number) {
  if (number != state.number) return;
  auto completed = std::exchange(state, {}).completed;
  if (completed) completed(true);
}

}  // namespace

void UpdateNoticeAssist::Open(bool isForce, bool checkBoxActive, Completed completed) {
  if (!completed) completed = [](bool) {};
  if (checkBoxActive && UpdateNoticeControl::SameTodayCheck()) return completed(false);
  UpdateNoticeControl::UpdateDisplayList();
  if (!isForce || UpdateNoticeControl::DisplayList().empty()) return completed(false);

  state = {std::move(completed), ++showings};
  auto params = MakeParams(checkBoxActive);
  AssetControl::DownloadPaths pictures;
  for (auto& card : params->cellParams) pictures.push_back(card.imagePath);
  LoadingIndicator::Active();
  AssetControl::PreloadTexture(pictures, [params, number = state.number] {
    if (number != state.number) return;
    LoadingIndicator::Complete();
    ViewControl::OpenPopup("Custom/Popup_Update_Notice", params, ViewControl::Telling([number] { Complete(number); }));
  });
}

void UpdateNoticeAssist::Close() { state = {}; }
