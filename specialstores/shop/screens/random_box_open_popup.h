#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_MyShop_Open": the player opens a box that he has bought. What is inside follows when the popup closes.
class RandomBoxOpenPopup : public Popup {
 public:
  void OnBuild() override;
  void OnBack() override;
  void OnTouch();

  Ref<Animation> box;
  std::vector<Shared<Clip>> clips;  // it waits; it opens
  FIELDS(RandomBoxOpenPopup, Popup, box, clips, OnTouch)

 private:
  bool isOpening_ = false;
  Task CloseAtItsEnd();
};
