#include "cards/screens/sort_view.h"

COMPONENT(InvenSortView)

namespace {

void Name(std::vector<Ref<Label>>& labels, const std::string& text) {
  for (auto& label : labels) label->text = text;
}

}  // namespace

void InvenSortView::Init(int32_t type, const std::vector<std::string>& typeName,
                         const std::vector<std::string>& switchNames) {
  for (auto& button : sortButtonsInfo) Name(button.texts, typeName[size_t(button.mType)]);
  for (auto& button : switchButtonsInfo) Name(button.texts, switchNames[size_t(button.mSwitchType)]);
  Close(type);
}

void InvenSortView::Open(int32_t type, const std::array<bool, 4>& isSwitch) {
  isOpened_ = true;
  opened->setActive(true);
  for (auto& button : sortButtonsInfo)
    SetButtonState(CATEGORY::Sort, int32_t(button.mType), int32_t(button.mType) == type);
  for (size_t i = 0; i < isSwitch.size(); ++i) Refresh(int32_t(i), isSwitch[i]);
}

void InvenSortView::Close(int32_t type) {
  isOpened_ = false;
  opened->setActive(false);
  for (auto& button : sortButtonsInfo)
    if (int32_t(button.mType) == type) sortText->text = button.texts.front()->text;
}

void InvenSortView::Refresh(int32_t index, bool isSwitch) { SetButtonState(CATEGORY::Switch, index, isSwitch); }

void InvenSortView::SetButtonState(CATEGORY category, int32_t index, bool isOn) {
  auto show = [isOn](auto& off, auto& on) {
    off->setActive(!isOn);
    on->setActive(isOn);
  };
  if (category == CATEGORY::Sort) {
    for (auto& button : sortButtonsInfo)
      if (int32_t(button.mType) == index) return show(button.normalObj, button.selectedObj);
  } else {
    for (auto& button : switchButtonsInfo)
      if (int32_t(button.mSwitchType) == index) return show(button.offObj, button.onObj);
  }
}

void InvenSortView::Choose(TYPE type, EVENT event) {
  Close(int32_t(type));
  DoEvent(event);
}
