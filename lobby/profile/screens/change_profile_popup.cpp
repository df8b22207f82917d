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
  selectedIndex_ = -1;
  items_.Fill(itemBase, itemType, params->itemCount, {itemRowCount, itemInterval}, [&](int32_t i, Ref<Object> item) {
    if (params->createItemCallback) params->createItemCallback(this, i, item);
  });
  if (auto selected = items_.At(params->selectedIndex)) selected->get<Toggle>()->set(true);
  isInit_ = true;
  Arrange(*params);
  selectedIndex_ = params->selectedIndex;
  btnOk.SetInteractable(selectedIndex_ != -1);
}

void ChangeProfilePopup::Arrange(const Params& params) {
  restore->setActive(params.useRestore);
  if (params.useRestore && params.createRestoreCallback) params.createRestoreCallback(this, restore);
  double missing = params.useRestore ? 0 : double(defaultRestoreHeight);  // all below it moves up
  double more = items_.MoreHeight();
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
  items_.Clear();
  selectedIndex_ = -1;
}

void ChangeProfilePopup::SetSelectedIndex(int32_t value) {
  auto params = GetParam<Params>();
  if (value == selectedIndex_ || !params) return;
  auto tell = [&](const Params::OnItem& callback) {
    if (callback) callback(this, selectedIndex_, items_.At(selectedIndex_));
  };
  if (selectedIndex_ != -1) tell(params->deselectCallback);
  selectedIndex_ = value < 0 ? -1 : std::min(value, items_.Count() - 1);
  for (int32_t i = 0; i < items_.Count(); ++i) items_.At(i)->get<Toggle>()->set(i == selectedIndex_, false);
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
