#pragma once
#include "app/players/profile.h"
#include "app/popups/popup.h"

// "Custom/Popup_SelectCard_Detail": the chosen card, large, and whether it is the one. Whoever opens it fills its
// object "Contents".
class SelectCardDetailPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::function<void(Ref<Popup>, Ref<Object> contents)> createItemCallback;
  };

  void OnBuild() override;
  FIELDS(SelectCardDetailPopup, Popup)
};

// "Custom/Popup_Ticket": whether tickets are to be used for that group.
class SpecialCardTicketPopup : public Popup {
 public:
  struct Params : PopupParams {
    Shared<DownloadPath> emblemImagePath;
    std::string groupName;
    std::string ticketCount;  // that the player holds
  };

  void OnBuild() override;

  Ref<Label> ticketCount;
  Ref<Profile> groupProfile;
  FIELDS(SpecialCardTicketPopup, Popup, ticketCount, groupProfile)
};
