#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_CollectEvent_Open": a box that opens, the premium one when it is touched.
class CollectEventOpenPopup : public Popup {
 public:
  enum class BoxType : int32_t { Normal, Premium };
  struct Param : PopupParams {
    BoxType boxType = BoxType::Normal;
    std::string touchText;
  };

  void OnBuild() override;
  void OnBack() override;
  void OnTouch();

  // By box: its picture, which trembles and then opens.
  std::vector<Ref<Animation>> boxes;
  Ref<Object> light;
  ButtonCache btnTouch;
  FIELDS(CollectEventOpenPopup, Popup, boxes, light, btnTouch, OnTouch)

 private:
  bool isOpening_ = false;
  void Play(const char* clip);
  Task OpenBox();
};
