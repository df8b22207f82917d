#pragma once
#include "cards/tickets/card_choice_popup.h"

// "Custom/Popup_Event_Select": the cards of the group that was chosen for the ticket of an event.
class EventSelectCardPopup : public CardChoicePopup {
 public:
  void OnBuild() override;
  void OnBack() override;
  void OnUse() override;
  void OnLater() override;
  void OnBackToGroupSelect();

  std::vector<Ref<Label>> names;  // of the ticket, on each page
  Ref<Label> eventDescText, portraitTitle;
  Ref<Object> empty;
  FIELDS(EventSelectCardPopup, CardChoicePopup, names, eventDescText, portraitTitle, empty, OnBackToGroupSelect)

 private:
  void LeaveMessage();
  static Task Use(Ref<EventSelectCardPopup>, int32_t card);
};
