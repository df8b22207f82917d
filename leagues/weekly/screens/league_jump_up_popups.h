#pragma once
#include "app/players/league_class_view.h"
#include "app/popups/popup.h"

// Into a higher class for a ticket.

class LeagueJumpUpPopup : public Popup {  // "Custom/Popup_League_JumpUp": the offer
 public:
  struct Params : PopupParams {
    int32_t ticketCount = 0;
    int32_t lastClassIndex = 0;
    std::string lastClassName;
    Color lastColor;
    int32_t jumpUpClassIndex = 0;
    bool jumpUpUseLight = false;
    std::string jumpUpClassName;
    Color jumpUpColor;
  };
  void OnBuild() override;

  Ref<LeagueClassView> lastClass, jumpUpClass;
  Ref<Label> price;  // on the button: the tickets that the player has
  FIELDS(LeagueJumpUpPopup, Popup, lastClass, jumpUpClass, price)
};

class LeagueJumpUpUsePopup : public Popup {  // "Custom/Popup_League_JumpUp_Use": is the player sure?
 public:
  struct Params : PopupParams {
    std::string ticketText;  // a format for the count
    int32_t ticketCount = 0;
    int32_t jumpUpClassIndex = 0;
    bool jumpUpUseLight = false;
    std::string jumpUpClassName;
    Color jumpUpColor;
  };
  void OnBuild() override;

  Ref<Label> ticketText;
  Ref<LeagueClassView> jumpUpClass;
  FIELDS(LeagueJumpUpUsePopup, Popup, ticketText, jumpUpClass)
};
