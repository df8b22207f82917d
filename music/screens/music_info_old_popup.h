#pragma once
#include "app/popups/popup.h"
#include "app/texts/flow_title.h"
#include "content/types.h"

// "Custom/Popup_MusicInfo_Old": what there is to know of a song.
class MusicInfoOldPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> albumImage;
    std::string music, album, track, release, genre;
  };

  Ref<RawImage> albumImage;
  Ref<FlowTitle> music, album, track, release, genre;

  void OnBuild() override;
  FIELDS(MusicInfoOldPopup, Popup, albumImage, music, album, track, release, genre)
};
