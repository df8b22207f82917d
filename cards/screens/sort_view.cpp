/*
 * Shows the sort panel and reports its buttons as events, while the choices themselves are kept by
 * the listener. Init must come first, because Close takes the text of the present order from the
 * button labels that Init names.
 */
#include "cards/screens/sort_view.h"

COMPONENT(InvenSortView)

namespace {

void Name(const std::vector<Ref<Label>>& labels, const std::string& text) {
  for (auto& label : labels) label->text = text;
}
void Switch(const Ref<Object>& off, const Ref<Object>& on, bool isOn) {
  off->setActive(!isOn);
  on->setActive(isOn);
}

}  // namespace

void InvenSortView::Init(int32_t type, const std::vector<std::string>& typeName,
                         const std::vector<std::string>& switchNames) {
  for (size_t i = 0; i < sortButtonsInfo.size(); ++i) Name(sortButtonsInfo[i].texts, typeName[i]);
  for (size_t i = 0; i < switchButtonsInfo.size(); ++i) Name(switchButtonsInfo[i].texts, switchNames[i]);
  Close(type);
}

void InvenSortView::Open(int32_t type, const std::array<bool, 4>& isSwitch) {
  isOpened_ = true;
  opened->setActive(true);
  for (size_t i = 0; i < sortButtonsInfo.size(); ++i)
    Switch(sortButtonsInfo[i].normalObj, sortButtonsInfo[i].selectedObj, int32_t(i) == type);
  for (size_t i = 0; i < isSwitch.size(); ++i) Refresh(int32_t(i), isSwitch[i]);
}

void InvenSortView::Close(int32_t type) {
  isOpened_ = false;
  opened->setActive(false);
  // A type outside the buttons leaves the old text in place; one inside needs at least one label
  // on its button.
  if (type >= 0 && size_t(type) < sortButtonsInfo.size())
    sortText->text = sortButtonsInfo[size_t(type)].texts.front()->text;
}

void InvenSortView::Refresh(int32_t index, bool isSwitch) {
  auto& button = switchButtonsInfo[size_t(index)];
  Switch(button.offObj, button.onObj, isSwitch);
}

void InvenSortView::Choose(TYPE type, EVENT event) {
  // Closed before the event goes out, so a handler finds IsOpened false and the new order already
  // named.
  Close(int32_t(type));
  DoEvent(event);
}
