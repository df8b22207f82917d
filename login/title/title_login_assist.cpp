#include "login/title/title_login_assist.h"

#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "login/login_control.h"
#include "login/title/screens/title_login_popup.h"

namespace {

struct State {
  std::function<void(LOGIN_INDEX)> completeCallback;
  Ref<TitleLoginPopup> popup;
  LOGIN_INDEX toggleIndex = LOGIN_INDEX::None;
} state;

void Complete(LOGIN_INDEX chosen) {
  auto open = std::exchange(state, {});
  if (open.completeCallback) open.completeCallback(chosen);
}

void ShowHelp() {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  if (state.popup) state.popup->Hide();
  ViewControl::OpenLocalePopup(1005, [](bool) {
    if (state.popup) state.popup->Show();
  });
}

void Hold(Ref<Popup> popup) {
  state.popup = popup.as<TitleLoginPopup>();
  state.popup->BindEvent(TitleLoginPopup::EVENT::Toggle, [](int32_t, const Value& chosen) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    state.toggleIndex = LOGIN_INDEX(std::get<int64_t>(chosen));
  });
  state.popup->BindEvent(TitleLoginPopup::EVENT::Help, [](int32_t, const Value&) { ShowHelp(); });
}

}  // namespace

void TitleLoginAssist::Open(std::function<void(LOGIN_INDEX)> callback, LOGIN_INDEX toggleIndex) {
  SceneControl::IsTutorialBackbuttonLock = false;  // the tutorial may have left it
  state.completeCallback = std::move(callback);
  state.toggleIndex = toggleIndex;

  auto params = std::make_shared<TitleLoginPopup::Params>();
  if (auto texts = LocalePopupControl::Find(45)) {
    params->icon = texts->Icon();
    params->title = texts->Title();
    params->message = texts->GetMessage(0);
    params->btnOkText = texts->GetButton(0);
  }
  params->hideScene = false;
  params->index = toggleIndex;
  params->quarvIDLogin = LocaleControl::GetString(114004365);
  params->membershipLogin = LocaleControl::GetString(114004018);
  params->guestLogin = LocaleControl::GetString(114004019);
  LoginControl::isTitleLogin = true;
  ViewControl::OpenPopup(
      "Custom/Popup_Title_Login", params,
      [](Ref<Popup>, const PopupResult& result) { Complete(result.isOk ? state.toggleIndex : LOGIN_INDEX::None); },
      &Hold);
}
