#include "settings/screens/choice_row.h"

COMPONENT(ChoiceRow)

void ChoiceRow::whenCreated() {
  Super::whenCreated();
  for (auto& toggle : toggles) {
    toggle->setGroup(group);
    toggle->changed.add([this, number = std::stoi(toggle->object()->name)](bool isOn) {
      if (!isOn) return;
      group->mayBeNone = false;
      if (Chosen) Chosen(number);
    });
  }
}

void ChoiceRow::ShowChosen(int32_t chosen) {
  auto name = std::to_string(chosen);
  group->mayBeNone = std::ranges::none_of(toggles, [&](auto& toggle) { return toggle->object()->name == name; });
  for (auto& toggle : toggles) toggle->set(toggle->object()->name == name, false);
}
