#pragma once
#include "app/players/profile.h"
#include "app/popups/popup.h"
#include "ui/sprites.h"

// "Custom/Popup_Profile_Purchase": is the picture worth its price?
class ProfilePurchasePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string groupName, artistName;
    int32_t paymentType = 0;  // 3: rhythm points; else diamonds
    int32_t price = 0;
    Shared<DownloadPath> profilePath;
  };

  void OnBuild() override;

  Ref<Profile> profile;
  Ref<Label> priceText;
  Ref<SpritesComponent> cashTypeSprites;  // diamond, rhythm point
  Ref<Image> cashTypeImage;
  FIELDS(ProfilePurchasePopup, Popup, profile, priceText, cashTypeSprites, cashTypeImage)
};

// "Custom/Popup_Profile_Purchase_Complete": the picture is the player's.
class ProfilePurchaseCompletePopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> profilePath;
  };

  void OnBuild() override;

  Ref<Profile> profile;
  FIELDS(ProfilePurchaseCompletePopup, Popup, profile)
};

// "Custom/Popup_Profile_Purchase_None": how to get a picture that isn't sold.
class ProfilePurchaseNonePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::string groupName, artistName;
    int32_t PaymentCat = 0;
    Shared<DownloadPath> profilePath;
  };

  void OnBuild() override;

  Ref<Profile> profile;
  FIELDS(ProfilePurchaseNonePopup, Popup, profile)
};
