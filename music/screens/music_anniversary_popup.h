#pragma once
#include "app/popups/popup.h"
#include "content/types.h"

// "Custom/Popup_Anniversary": what is celebrated of a song these days, and which bonuses that gives.
class MusicAnniversaryPopup : public Popup {
 public:
  struct Birthday {
    Shared<DownloadPath> artistPath;  // the artist's picture
    std::string name, birthday, bonus, period;
  };
  struct Params : PopupParams {
    bool isRelease = false;  // its release is celebrated
    std::string releaseDate, releaseBonus, releasePeriod;
    std::vector<Birthday> birthdays;
  };

  Ref<Object> release, noRelease, noBirthday;
  Ref<Label> releaseDate, releaseBonus, releasePeriod;
  struct Row {
    Ref<Object> base;
    Ref<RawImage> picture;
    Ref<Label> name, birthday, bonus, period;
    GROUP_FIELDS(Row, base, picture, name, birthday, bonus, period)
  };
  std::vector<Row> rows;  // as many as a group can have members

  void OnBuild() override;
  FIELDS(MusicAnniversaryPopup, Popup, release, noRelease, noBirthday, releaseDate, releaseBonus, releasePeriod, rows)
};
