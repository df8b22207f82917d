#include "login/title/screens/title_login_popup.h"

#include "stage/game_control.h"

COMPONENT(TitleLoginPopup)

static Layouts::For<TitleLoginPopup> popup{"Prefabs/Popup/Custom/Popup_Title_Login"};

void TitleLoginPopup::OnAwake() {
  Super::OnAwake();
  for (size_t i = 0; i < toggles.size(); ++i)
    toggles[i]->changed.add([this, i](bool isOn) {
      if (auto check = toggles[i]->object()->find("Base/Check")) check->setActive(isOn);
      if (isOn) DoEvent(EVENT::Toggle, Value(int64_t(i)));
    });
}

void TitleLoginPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;

  constexpr bool isIOS = false;
  bool isOffered[] = {false,
                      GameControl::GoogleLoginValue,
                      true,
                      GameControl::FacebookLoginValue,
                      GameControl::AppleLoginValue && isIOS,
                      true};
  for (size_t i = 0; i < std::min(toggles.size(), std::size(isOffered)); ++i)
    toggles[i]->object()->setActive(isOffered[i]);

  auto write = [](const auto& labels, const std::string& text) {
    for (auto& label : labels) label->text = text;
  };
  write(quarvIDLoginText, params->quarvIDLogin);
  write(membershipLoginText, params->membershipLogin);
  write(guestLoginText, params->guestLogin);
  if (appleLoginHelp) appleLoginHelp->setActive(params->isAppleLoginHelp);
  if (size_t(params->index) < toggles.size()) toggles[size_t(params->index)]->set(true);
}
