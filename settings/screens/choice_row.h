#pragma once
#include "ui/view.h"

// Choices side by side, of which one is lit. Its toggles are named after the numbers that they stand for.
class ChoiceRow : public View {
 public:
  void ShowChosen(int32_t);             // tells nobody. A number that no toggle has leaves all dark
  std::function<void(int32_t)> Chosen;  // by the player

  void whenCreated() override;
  std::string option;  // what is chosen here
  Ref<ToggleGroup> group;
  std::vector<Ref<Toggle>> toggles;
  FIELDS(ChoiceRow, View, option, group, toggles)
};
