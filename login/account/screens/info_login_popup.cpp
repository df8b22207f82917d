#include "content/local_paths.h"
#include "device/audio/sound_fx.h"
#include "login/account/info_login_assist.h"
#include "login/toggle_popup.h"
#include "stage/game_control.h"

// "Custom/Popup_SelectAccount": what a guest's account can be linked to. The choice is the result's button index.
class InfoLoginPopup : public TogglePopup {
 public:
  void OnAwake() override {
    Super::OnAwake();
    for (size_t i = 0; i < toggles.size(); ++i)
      toggles[i]->toggle->changed.add([this, i](bool isOn) {
        if (isOn) Choose(int32_t(i));
      });
  }

  void OnBuild() override {
    isBuilt_ = false;
    Super::OnBuild();
    constexpr bool isIPhone = false;
    const bool isOffered[] = {true, GameControl::GoogleLoginValue, GameControl::FacebookLoginValue,
                              GameControl::AppleLoginValue && isIPhone};  // by ACCOUNT_TYPE
    for (size_t i = 0; i < std::min(toggles.size(), std::size(isOffered)); ++i)
      toggles[i]->object()->setActive(isOffered[i]);
    isBuilt_ = true;
  }
  FIELDS(InfoLoginPopup, TogglePopup)

 private:
  bool isBuilt_ = false;

  void Choose(int32_t type) {
    GetResult().selectedButtonIndex = type;
    if (isBuilt_) SoundFx::Play(AssetControl::SOUND_SELECT);
  }
};
COMPONENT(InfoLoginPopup)
