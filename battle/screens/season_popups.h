#pragma once
#include "app/popups/popup.h"

// "Custom/Popup_MusicBattle_Info": a season begins.
class MusicBattleInfoPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string startTitle, musicBattleText, seasonTitle;
  };
  Ref<Label> startTitle, musicBattleTitle, seasonTitle;
  void OnBuild() override;
  FIELDS(MusicBattleInfoPopup, Popup, startTitle, musicBattleTitle, seasonTitle)
};

// "Custom/Popup_MusicBattle_Result": how it has ended for the player.
class MusicBattleResultPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string endTitle, rank, rate, desc;
  };
  Ref<Label> endTitle, rank, rate, desc;
  void OnBuild() override;
  FIELDS(MusicBattleResultPopup, Popup, endTitle, rank, rate, desc)
};
