#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "music/screens/release_view.h"

// "Custom/Popup_Anniversary": what is celebrated of a song these days, and which bonuses that gives.
class MusicAnniversaryPopup : public Popup {
 public:
  struct Birthday {
    Shared<DownloadPath> artistPath;  // the artist's picture
    std::string name, birthday, bonus, period;
  };
  struct Params : PopupParams {
    ReleaseView::Params release;
    std::vector<Birthday> birthdays;
  };

  Ref<ReleaseView> releaseView;
  Ref<Object> noBirthday;
  struct Row {
    Ref<Object> base;
    Ref<RawImage> picture;
    Ref<Label> name, birthday, bonus, period;
    GROUP_FIELDS(Row, base, picture, name, birthday, bonus, period)
  };
  std::vector<Row> rows;  // as many as a group can have members

  void OnBuild() override;
  FIELDS(MusicAnniversaryPopup, Popup, releaseView, noBirthday, rows)
};
