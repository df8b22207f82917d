#include "settings/update_notice_control.h"

#include "app/texts/locale.h"
#include "content/paths.h"
#include "content/pending.h"
#include "data/contents.h"
#include "data/ports.h"
#include "foundation/log.h"
#include "net/commands/promotion.h"
#include "net/time_control.h"

namespace {

struct State {
  bool isOpened = false;
  UpdateNoticeControl::List all, display;  // `all` in the server's order
} state;

const ContentControl control{"UpdateNoticeControl",
                             [] { UpdateNoticeControl::Open([] { IsUpdateNoticeLoaded = true; }); },
                             &UpdateNoticeControl::Close};
const ConfiguredSetting refreshTime{"UpdateNoticeControl.RefreshTime", &UpdateNoticeControl::RefreshTime};

void Take(const std::vector<UpdateNoticeInfo>& cards) {
  state.all.clear();
  for (auto& card : cards) {
    auto isSame = [&](auto& other) { return other->model.code == card.code; };
    if (std::ranges::any_of(state.all, isSame))
      DebugX::LogWarning("The update notice {0} came twice: the first one holds", card.code);
    else
      state.all.push_back(std::make_shared<UpdateNoticeControl::Data>(card));
  }
  UpdateNoticeControl::UpdateDisplayList();
}

}  // namespace

// The server shows and hides a card at times that the clocks needn't agree on to the second.
UpdateNoticeControl::Data::Data(UpdateNoticeInfo info)
    : model(std::move(info)),
      DisplayTerm(TypeUtility::ToTerm(model, 5, -5)),
      ImagePath(AssetPathControl::ToImagePath(model.image, AssetPathControl::PATH_FOLDER_IMAGE_UPDATE_NOTICE,
                                              std::to_string(model.code))) {
  AssetControl::AddDownloadPath(ImagePath);
}

void UpdateNoticeControl::Open(std::function<void()> loaded) {
  Close();
  state.isOpened = true;
  Promotion::getUpdateNoticeData([loaded](const Handle& reply, const std::optional<UpdateNotice>& notice) {
    if (!reply->isSucceed() || !state.isOpened) return;
    Take(notice ? notice->noticeInfo : std::vector<UpdateNoticeInfo>());
    loaded();
  });
}
void UpdateNoticeControl::Close() { state = {}; }

void UpdateNoticeControl::UpdateDisplayList() {
  bool isKorean = LocaleControl::LanguageBuiltInType() == Language::koKR;
  auto language = isKorean ? Language::koKR : Language::enUS;
  auto now = TimeControl::CurrentTime();
  state.display.clear();
  std::ranges::copy_if(state.all, std::back_inserter(state.display), [&](auto& card) {
    return card->model.targetLanguage == language && card->DisplayTerm.Contains(now);
  });
  std::ranges::stable_sort(state.display, {}, [](auto& card) { return card->model.index; });
}
const UpdateNoticeControl::List& UpdateNoticeControl::DisplayList() { return state.display; }
