/*
 * Builds a popup of toggles, one for each group, from callbacks supplied by its opener. OnBuild
 * makes the items and has createItemCallback fill them, OnValueChanged reads an item's index from
 * its object name and passes on the choice, and OnClose clears the items.
 */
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
  items_.Fill(itemBase, itemType, params->itemCount, {itemRowCount, itemInterval}, [&](int32_t i, Ref<Object> item) {
    if (params->createItemCallback) params->createItemCallback(this, i, item);
  });
  // The height is set from the default plus MoreHeight, not added to the present one, so building
  // again doesn't make it pile up.
  contents->setSizeDelta({contents->sizeDelta().x, defaultContentsHeight + items_.MoreHeight()});
  EngineExtension::SetAnchoredPositionY(itemBase, defaultItemBasePosY);
  if (auto selected = items_.At(params->selectedIndex)) selected->get<Toggle>()->set(true);
}

void SelectSubGroupPopup::OnClose() {
  Super::OnClose();
  items_.Clear();
}

void SelectSubGroupPopup::OnValueChanged(Ref<Object> toggle) {
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(toggle->name);
  if (!params || !index) return;
  bool isOn = toggle->get<Toggle>()->isOn();
  // The present group has its own mark.
  if (auto off = toggle->find("Base/Off")) off->setActive(!isOn && *index != params->selectedIndex);
  if (auto on = toggle->find("Base/On")) on->setActive(isOn);
  // A toggle going off changes only its marks; reporting it too would hand the opener the group
  // just left.
  if (isOn && params->valueChangedCallback) params->valueChangedCallback(this, *index);
}

void SubGroupView::Set(const Shared<DownloadPath>& groupPath, const std::string& groupName, bool isSelected) {
  for (auto& image : groupImage) WWWManaged::SetCdnTexture(image, groupPath);
  for (auto& text : groupNameText) text->text = groupName;
  selectedObject->setActive(isSelected);
}
