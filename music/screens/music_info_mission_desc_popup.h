#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_MusicInfo_MissionDesc": what the player has to do for a picture or video, and how far it is.
class MusicInfoMissionDescPopup : public Popup {
 public:
  struct Params : PopupParams {
    float gaugeValue = 0;                   // 0..1
    std::function<void()> missionShortCut;  // leads to where it is done
  };
  Ref<Image> gauge;

  void OnBuild() override;
  void OnShortCut();
  FIELDS(MusicInfoMissionDescPopup, Popup, gauge, OnShortCut)
};
