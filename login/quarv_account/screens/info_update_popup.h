#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_QuarvAccountInfoUpdate": news by e-mail, and a new password.
class QuarvAccountInfoUpdatePopup : public Popup {
 public:
  struct Params : PopupParams {
    bool initToggleValue = false;
    std::function<void(Ref<QuarvAccountInfoUpdatePopup>)> passwordResign;
  };

  bool IsEmailReceived() const { return receiveToggle->isOn(); }
  void OnClickPasswordResign();

  void OnAwake() override;
  void OnBuild() override;

  Ref<Toggle> receiveToggle;
  FIELDS(QuarvAccountInfoUpdatePopup, Popup, receiveToggle, OnClickPasswordResign)
};
