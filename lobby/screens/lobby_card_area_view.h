#pragma once
#include "themes/live_theme_card_view.h"

// The cards of the live theme that the player shows: one place for each member of its group.
class LobbyCardAreaView : public View {
 public:
  void Refresh() override;

  std::vector<Ref<Object>> parentBase;  // the places
  Ref<Object> cardSmallBase;            // copied into them
  FIELDS(LobbyCardAreaView, View, parentBase, cardSmallBase)

 private:
  std::vector<Ref<Object>> cards_;

  bool ShowCards();  // false: there is nothing to show
};
