#include "lobby/profile/screens/change_profile_popup.h"

#include "foundation/log.h"
#include "foundation/string.h"
#include "ui/placement.h"

COMPONENT(ChangeProfilePopup)
static const Layouts::For<ChangeProfilePopup> popup{"Prefabs/Popup/Custom/Popup_Info_ChangeProfile"};

void ChangeProfilePopup::Show() { EngineExtension::ShowTransform(popupBase); }
void ChangeProfilePopup::Hide() { EngineExtension::HideTransform(popupBase); }

void ChangeProfilePopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  isInit_ = false;
  Clear();
  BuildItems(*params);
  bool hasSelection = 0 <= params->selectedIndex && params->selectedIndex < params->itemCount;
  if (hasSelection) items_[size_t(params->selectedIndex)]->get<Toggle>()->set(true);
  isInit_ = true;
  Arrange(*params);
  selectedIndex_ = params->selectedIndex;
  btnOk.SetInteractable(selectedIndex_ != -1);
}

void ChangeProfilePopup::BuildItems(const Params& params) {
  itemType->setActive(false);
  for (int32_t i = 0; i < params.itemCount; ++i) {
    int row = itemRowCount > 0 ? i / itemRowCount : 0, column = i - row * itemRowCount;
    auto item = itemType->clone(itemBase);
    item->name = std::to_string(i);
    item->setLocalScale({1, 1, 1});
    item->setAnchoredPosition({itemInterval.x * column, -itemInterval.y * row});
    item->setActive(true);
    items_.push_back(item);
    if (params.createItemCallback) params.createItemCallback(this, i, item);
  }
}

void ChangeProfilePopup::Arrange(const Params& params) {
  restore->setActive(params.useRestore);
  if (params.useRestore && params.createRestoreCallback) params.createRestoreCallback(this, restore);
  double missing = params.useRestore ? 0 : double(defaultRestoreHeight);  // all below it moves up
  int moreRows = itemRowCount > 0 && params.itemCount > 0 ? (params.itemCount - 1) / itemRowCount : 0;
  double more = itemInterval.y * moreRows;
  double height = defaultContentsHeight - missing + more;
  SetContentsHeight(height);
  if (background) background->setSizeDelta({background->sizeDelta().x, height - double(contentsPaddingHeight)});
  EngineExtension::SetAnchoredPositionY(itemBase, defaultItemBasePosY + missing);

  constexpr double beside = 132;
  btnCancel.gameObject->setActive(params.isCancellable);
  btnOk.gameObject->setAnchoredPosition({params.isCancellable ? beside : 0, defaultBtnPosY + missing - more});
  btnCancel.gameObject->setAnchoredPosition({-beside, defaultBtnPosY + missing - more});
}

void ChangeProfilePopup::OnClose() {
  Super::OnClose();
  Clear();
}

void ChangeProfilePopup::Clear() {
  for (auto& item : items_) EngineExtension::Destroy(item);
  items_.clear();
  selectedIndex_ = -1;
}

void ChangeProfilePopup::SetSelectedIndex(int32_t value) {
  auto params = GetParam<Params>();
  if (value == selectedIndex_ || !params) return;
  auto tell = [&](const Params::OnItem& callback) {
    bool isItem = 0 <= selectedIndex_ && selectedIndex_ < int32_t(items_.size());
    if (callback) callback(this, selectedIndex_, isItem ? items_[size_t(selectedIndex_)] : nullptr);
  };
  if (selectedIndex_ != -1) tell(params->deselectCallback);
  selectedIndex_ = value < 0 ? -1 : std::min(value, int32_t(items_.size()) - 1);
  for (int32_t i = 0; i < int32_t(items_.size()); ++i)
    items_[size_t(i)]->get<Toggle>()->set(i == selectedIndex_, false);
  tell(params->selectCallback);
}

void ChangeProfilePopup::OnRestore(Ref<Object>) {
  auto params = GetParam<Params>();
  if (params && params->restoreCallback) params->restoreCallback(this, restore);
}

void ChangeProfilePopup::OnValueChanged(Ref<Object> toggle) {
  if (!isInit_) return;
  auto touched = toggle->get<Toggle>();
  if (!touched->isOn() && !touched->group()->selected()) return touched->set(true, false);  // it stays the chosen one
  if (!touched->isOn()) return;
  if (auto index = StringExtension::TryParse<int32_t>(toggle->name))
    SetSelectedIndex(*index);
  else
    DebugX::LogError("\"{0}\" is no place of a picture", toggle->name);
}
