#include "lobby/info/info_user_search_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/overlays/toast.h"
#include "app/popups/view_control.h"
#include "app/texts/allowed_letters.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "leagues/players/league_user_info_assist.h"
#include "lobby/info/screens/info_user_search_popup.h"
#include "login/rules/nickname.h"
#include "net/error_router.h"
#include "net/response_code.h"
#include "wallet/text_lengths.h"
#include "wallet/user_statistics.h"

namespace {

constexpr int32_t nobodyFound = 40103728;

using Closed = std::function<void(bool isChangeScene)>;

bool CanBeName(const std::string& typed) {
  // One letter more than a name has: what is too long is cut when the player leaves the field.
  return StringExtension::IsValidLength(typed, LoginControl::NicknameMinLength, LoginControl::NicknameMaxLength + 1) &&
         !StringExtension::IsSpace(typed) && !StringExtension::IsHasSymbols(typed);
}

void OpenPlayer(Ref<InfoUserSearchPopup> popup, int64_t objectID, Shared<bool> isChangeScene) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->Hide();
  LeagueUserInfoAssist::Open(objectID, LeagueUserInfoAssist::TYPE::Weekly, [=](bool isLeaving) {
    if (!popup) return;
    if (!isLeaving) return popup->Show();
    *isChangeScene = true;
    popup->Close();
  });
}

Task Search(Ref<InfoUserSearchPopup> popup, std::string name, Shared<bool> isChangeScene) {
  using Found = std::pair<int32_t, std::vector<SearchUserInfo>>;
  LoadingIndicator::Active();
  auto [result, players] = co_await answered<Found>([&](auto done) {
    UserControl::SearchUser(name, [done](int32_t code, auto list) { done({code, std::move(list)}); });
  });
  LoadingIndicator::Complete();
  if (result != ResponseCode::OK) {
    ApiExceptControl::Except(0, [] {});  // the players found before stay
    co_return;
  }
  if (players.empty()) Toast::Active(T(nobodyFound));
  if (!popup) co_return;
  std::vector<UserSearchItemView::Params> rows;
  for (auto& player : players)
    rows.push_back({.profilePath = ViewControl::ToProfilePath(player.profileImage.value_or(-1)),
                    .nickname = player.nickname,
                    .onClickSlot = [=, id = player.objectID] { OpenPlayer(popup, id, isChangeScene); }});
  popup->RefreshScroller(std::move(rows));
}

}  // namespace

void InfoUserSearchAssist::Open(Closed closed) {
  auto isChangeScene = std::make_shared<bool>(false);
  auto params = std::make_shared<InfoUserSearchPopup::Params>();
  params->title = T(40103724);
  params->btnOkText = T(40103725);
  params->searchViewDefaultText = T(40103727);
  params->isAutoDisableIfEmpty = true;
  params->defaultInputValues = {
      {.characterLimit = LoginControl::NicknameMaxLength + 1, .placeHolder = T(40103726)}
  };
  params->updateCallback = {
      [](Ref<InputPopup> input, const std::string& typed) { input->btnOk.SetInteractable(CanBeName(typed)); }};
  params->endEditCallback = {[](Ref<InputPopup> input, const std::string& typed) {
    input->SetInputString(InputControl::Filtering(CutNickname(typed, LoginControl::NicknameMaxLength)));
  }};
  params->tryConfirmCallback = [isChangeScene](Ref<InputPopup> input) {
    auto name = input->InputString();
    if (!CanBeName(name)) return true;
    CoroutineTaskManager::AddTask(Search(input.as<InfoUserSearchPopup>(), name, isChangeScene));
    return false;
  };
  ViewControl::OpenPopup("Custom/Popup_Info_UserSearch", params, ViewControl::Telling([=] { closed(*isChangeScene); }));
}
