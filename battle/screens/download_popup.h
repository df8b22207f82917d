#pragma once
#include "battle/screens/music_battle_popup.h"
#include "ui/widgets/tip_view.h"

// "Custom/Popup_MusicBattle_Download": which songs are missing, and how large they are.
class MusicBattleDownloadPopup : public Popup {
 public:
  struct Params : PopupParams {
    MusicBattleMusicListView::Songs musicParams;
    std::string downloadSize, tip;
  };
  Ref<Label> downloadSize;
  Ref<TipView> tip;
  Ref<MusicBattleMusicListView> songs;

  void OnBuild() override;
  FIELDS(MusicBattleDownloadPopup, Popup, downloadSize, tip, songs)
};
