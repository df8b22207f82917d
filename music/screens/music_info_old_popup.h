#pragma once
#include "app/popups/popup.h"
#include "music/screens/song_details.h"

// "Custom/Popup_MusicInfo_Old": a song without pictures and videos.
class MusicInfoOldPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<Song> song;
  };
  Ref<SongDetails> details;

  void OnBuild() override;
  FIELDS(MusicInfoOldPopup, Popup, details)
};
