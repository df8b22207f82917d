#pragma once
#include "app/players/profile.h"
#include "app/popups/popup.h"
#include "lobby/backgrounds/change_bg_item.h"

// "Custom/Popup_Profile_Equipment": the chosen picture, large, and for new players the background beside it.
class ProfileEquipmentPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string artistName, bgName, bgSelectText, bgTitle;
    bool isTutorial = false;  // with a background
    Shared<DownloadPath> profilePath, bgPath;
  };

  void OnBuild() override;

  std::vector<Ref<Object>> innerContents;  // without a background, and with one
  std::vector<Ref<Profile>> profiles;      // of each
  Ref<ChangeBgItem> bg;
  Ref<Label> bgName, bgSelectText;
  FIELDS(ProfileEquipmentPopup, Popup, innerContents, profiles, bg, bgName, bgSelectText)
};
