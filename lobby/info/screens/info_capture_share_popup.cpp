#include "lobby/info/screens/info_capture_share_popup.h"

COMPONENT(InfoCaptureSharePopup)
static const Layouts::For<InfoCaptureSharePopup> popup{"Prefabs/Popup/Custom/Popup_Info_Share"};

void InfoCaptureSharePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  contentsBase->setRotation(Quat::degrees(params->rotation));
  infoBasicView->Refresh(params->infoBasicViewParams);
  infoStatisticsView->Refresh(params->InfoStatisticsViewParams);
  infoBasicView->SetEditVisible(false);  // nothing can be pressed on a picture
  infoStatisticsView->btnCardbook.gameObject->setActive(false);
  captureStateToggle->set(true, false);
  captureStateToggleName->text = params->capStateToggleName;
  captureStateIsDefault_ = false;
  ChangeCaptureState(true);
}

void InfoCaptureSharePopup::OnCaptureState(bool isOn) {
  DoEvent(EVENT::ChangeCaptureState);
  captureStateIsDefault_ = !isOn;
  ChangeCaptureState(isOn);
}

void InfoCaptureSharePopup::ChangeCaptureState(bool isOn) { infoStatisticsView->object()->setActive(isOn); }
