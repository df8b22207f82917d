#include "cards/screens/select_sub_group_popup.h"

#include "content/managed.h"
#include "foundation/string.h"
#include "ui/placement.h"

COMPONENT(SelectSubGroupPopup)
COMPONENT(SubGroupView)

static const Layouts::For<SelectSubGroupPopup> popup{"Prefabs/Popup/Custom/Popup_Inventory_SelectSubGroup"};

void SelectSubGroupPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Clear();
  itemType->setActive(false);
  for (int32_t i = 0; i < params->itemCount; ++i) {
    int row = itemRowCount > 0 ? i / itemRowCount : 0, column = i - row * itemRowCount;
    auto item = itemType->clone(itemBase);
    item->name = std::to_string(i);
    item->setLocalScale({1, 1, 1});
    item->setAnchoredPosition({itemInterval.x * column, -itemInterval.y * row});
    item->setActive(true);
    items_.push_back(item);
    if (params->createItemCallback) params->createItemCallback(this, i, item);
  }
  int moreRows = itemRowCount > 0 && params->itemCount > 0 ? (params->itemCount - 1) / itemRowCount : 0;
  contents->setSizeDelta({contents->sizeDelta().x, defaultContentsHeight + itemInterval.y * moreRows});
  EngineExtension::SetAnchoredPositionY(itemBase, defaultItemBasePosY);
  if (0 <= params->selectedIndex && params->selectedIndex < params->itemCount)
    items_[size_t(params->selectedIndex)]->get<Toggle>()->set(true);
}

void SelectSubGroupPopup::OnClose() {
  Super::OnClose();
  Clear();
}

void SelectSubGroupPopup::Clear() {
  for (auto& item : items_) EngineExtension::Destroy(item);
  items_.clear();
}

void SelectSubGroupPopup::OnValueChanged(Ref<Object> toggle) {
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(toggle->name);
  if (!params || !index) return;
  bool isOn = toggle->get<Toggle>()->isOn();
  // The present group has its own mark.
  if (auto off = toggle->find("Base/Off")) off->setActive(!isOn && *index != params->selectedIndex);
  if (auto on = toggle->find("Base/On")) on->setActive(isOn);
  if (isOn && params->valueChangedCallback) params->valueChangedCallback(this, *index);
}

void SubGroupView::Set(const Shared<DownloadPath>& groupPath, const std::string& groupName, bool isSelected) {
  for (auto& image : groupImage) WWWManaged::SetCdnTexture(image, groupPath);
  for (auto& text : groupNameText) text->text = groupName;
  selectedObject->setActive(isSelected);
}
