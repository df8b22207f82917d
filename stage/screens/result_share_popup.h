#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_Result_Share": a picture of the result screen, with the bars above and below it or without them, and
// the ways to share it.
class ResultSharePopup : public Popup {
 public:
  // All but the first tell whether the whole picture is chosen.
  enum class EVENT : int32_t { ChangeCaptureState, Share, ShareFacebook, ShareTwitter, ShareInstagram, Save };

  struct Params : PopupParams {
    Shared<Texture> fullCaptureImage, eraseTopBottomImage;
    std::string capStateToggleName;
  };

  void OnBuild() override;
  void OnChangeCaptureState(bool isWithoutBars);
  void OnClickShare() { Tell(EVENT::Share); }
  void OnClickShareFacebook() { Tell(EVENT::ShareFacebook); }
  void OnClickShareTwitter() { Tell(EVENT::ShareTwitter); }
  void OnClickShareInstagram() { Tell(EVENT::ShareInstagram); }
  void OnClickSave() { Tell(EVENT::Save); }

  Ref<Object> fullState, eraseTopBottomState;
  Ref<RawImage> fullCaptureImage, eraseTopBottomImage;
  Ref<Toggle> captureStateToggle;
  Ref<Label> captureStateToggleName;
  FIELDS(ResultSharePopup, Popup, fullState, eraseTopBottomState, fullCaptureImage, eraseTopBottomImage,
         captureStateToggle, captureStateToggleName, OnChangeCaptureState, OnClickShare, OnClickShareFacebook,
         OnClickShareTwitter, OnClickShareInstagram, OnClickSave)

 private:
  bool captureStateIsDefault_ = true;  // the whole picture
  void Tell(EVENT event) { DoEvent(event, captureStateIsDefault_); }
  void ShowCapture(bool isWithoutBars);
};
