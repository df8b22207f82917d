#pragma once
#include "cards/change_group_popup.h"

// "Custom/Popup_Event_SelectGroup": groups in a grid below what the player gets, who may also choose later. That button
// tells -1 as its place.
class ChangeEventSelectGroupPopup : public ChangeGroupPopup {
 public:
  struct Params : ChangeGroupPopup::Params {
    std::string eventSelectDesc;
  };

  void OnBuild() override;

  Ref<Label> eventSelectDescText, selectLaterText;
  Ref<Button> laterbuttonobj;
  FIELDS(ChangeEventSelectGroupPopup, ChangeGroupPopup, eventSelectDescText, selectLaterText, laterbuttonobj)
};
