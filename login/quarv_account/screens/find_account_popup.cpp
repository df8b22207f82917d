#include "app/popups/popup.h"

// "Custom/Popup_FindQuarvAccountInfo": whether the id was forgotten or the password. The choice is the result's button
// index, 1 or 2.
class FindQuarvAccountInfoPopup : public Popup {
 public:
  void OnAwake() override {
    Super::OnAwake();
    idToggle->changed.add([this](bool isOn) { Choose(isOn, 1); });
    pwToggle->changed.add([this](bool isOn) { Choose(isOn, 2); });
  }
  void OnBuild() override {
    Super::OnBuild();
    idToggle->set(true);
    Choose(true, 1);
  }

  Ref<Toggle> idToggle, pwToggle;
  FIELDS(FindQuarvAccountInfoPopup, Popup, idToggle, pwToggle)

 private:
  void Choose(bool isOn, int32_t index) {
    if (isOn) GetResult().selectedButtonIndex = index;
  }
};
COMPONENT(FindQuarvAccountInfoPopup)
