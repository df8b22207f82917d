#pragma once
#include "app/popups/popup.h"
#include "lobby/info/info_basic_view.h"
#include "lobby/info/info_statistics_view.h"

// "Custom/Popup_Info_Share": the player's cards and the ways to share them, for a device that is held upright.
class InfoCaptureSharePopup : public Popup {
 public:
  // All but the first tell whether only the first card is meant.
  enum class EVENT : int32_t { ChangeCaptureState, Share, ShareFacebook, ShareTwitter, ShareInstagram, Save };

  struct Params : PopupParams {
    Vec3 rotation;  // degrees
    Shared<InfoBasicView::Params> infoBasicViewParams;
    Shared<InfoStatisticsView::Params> InfoStatisticsViewParams;
    std::string capStateToggleName;
  };

  // What the pictures show, and how many pixels they have for each of the screen's.
  const Ref<Object>& CaptureAreaDefault() const { return captureAreaDefault; }
  const Ref<Object>& CaptureAreaStatistics() const { return captureAreaStatistics; }
  double ContentsScale() const { return 1 / contentsScale; }

  void OnBuild() override;
  void ChangeCaptureState(bool isOn);  // the second card
  void OnCaptureState(bool isOn);
  void OnClickShare() { Tell(EVENT::Share); }
  void OnClickShareFacebook() { Tell(EVENT::ShareFacebook); }
  void OnClickShareTwitter() { Tell(EVENT::ShareTwitter); }
  void OnClickShareInstagram() { Tell(EVENT::ShareInstagram); }
  void OnClickSave() { Tell(EVENT::Save); }

  Ref<InfoBasicView> infoBasicView;
  Ref<InfoStatisticsView> infoStatisticsView;
  Ref<Toggle> captureStateToggle;
  Ref<Label> captureStateToggleName;
  Ref<Object> captureAreaDefault, captureAreaStatistics;  // as they lie when the device is turned to the right
  float contentsScale = 1;                                // of the cards
  FIELDS(InfoCaptureSharePopup, Popup, infoBasicView, infoStatisticsView, captureStateToggle, captureStateToggleName,
         captureAreaDefault, captureAreaStatistics, contentsScale, OnCaptureState, OnClickShare, OnClickShareFacebook,
         OnClickShareTwitter, OnClickShareInstagram, OnClickSave)

 private:
  bool captureStateIsDefault_ = false;
  void Tell(EVENT event) { DoEvent(event, captureStateIsDefault_); }
};
