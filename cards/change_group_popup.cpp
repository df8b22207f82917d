#include "cards/change_group_popup.h"

#include "foundation/log.h"
#include "foundation/string.h"
#include "ui/ports.h"

COMPONENT(ChangeGroupPopup)

namespace {

const Layouts::For<ChangeGroupPopup> groups{"Prefabs/Popup/Custom/Popup_ChangeGroup"};
const Layouts::For<ChangeGroupPopup> subGroups{"Prefabs/Popup/Custom/Popup_SelectSubGroup"};

}  // namespace

void ChangeGroupPopup::Show() { EngineExtension::ShowTransform(popupBase); }
void ChangeGroupPopup::Hide() { EngineExtension::HideTransform(popupBase); }

void ChangeGroupPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  Clear();
  if (helpButton) helpButton->setActive(params->helpBtn);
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

  SetSelectedIndex(params->selectedIndex);
  if (selectedIndex_ != -1) SetBtnXVisible(true);
}

void ChangeGroupPopup::OnClose() {
  Super::OnClose();
  Clear();
}

void ChangeGroupPopup::Clear() {
  for (auto& item : items_) EngineExtension::Destroy(item);
  items_.clear();
  selectedIndex_ = -1;
}

void ChangeGroupPopup::SetSelectedIndex(int32_t value) {
  auto params = GetParam<Params>();
  if (value == selectedIndex_ || !params) return;
  auto tell = [&](const Params::OnItem& callback) {
    if (callback) callback(this, selectedIndex_, selectedIndex_ < 0 ? nullptr : items_[size_t(selectedIndex_)]);
  };
  if (selectedIndex_ != -1) tell(params->deselectItemCallback);
  selectedIndex_ = value < 0 ? -1 : std::min(value, int32_t(items_.size()) - 1);
  tell(params->selectItemCallback);
}

void ChangeGroupPopup::OnClickItem(Ref<Object> item) {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto params = GetParam<Params>();
  auto index = StringExtension::TryParse<int32_t>(item->name);
  if (!index) return DebugX::LogError("\"{0}\" is no place of a group", item->name);
  if (params && params->groupClickedCallback) params->groupClickedCallback(this, *index, params->type);
}

void ChangeGroupPopup::OnClickHelp() {
  UIPorts::PlaySound(UIPorts::selectSound);
  auto params = GetParam<Params>();
  if (params && params->helpClickedCallback) params->helpClickedCallback(this);
}
