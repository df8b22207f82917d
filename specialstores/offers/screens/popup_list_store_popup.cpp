#include "specialstores/offers/screens/popup_list_store_popup.h"

#include "content/local_paths.h"
#include "ui/ports.h"

COMPONENT(PopupListStoreCellView)
COMPONENT(PopupListStorePopup)
static Layouts::For<PopupListStorePopup> popup{"Prefabs/Popup/Custom/Popup_PopupListStore"};

void PopupListStorePopup::OnBuild() {
  Popup::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  isHidden_ = false;
  todayCheckBox->setActive(params->todayCheckBoxActive);
  todayLabel->text = params->todayCheckBoxLabel;
  list->source = this;
  SetCards(params->itemParam);
}

void PopupListStorePopup::SetCards(Cards cards) {
  cards_ = std::move(cards);
  constexpr double leastWidth = 584, beside = 52;
  SetContentsWidth(std::clamp(space * double(cards_.size()) + beside, leastWidth, ContentsDefaultSize().x));
  double free = list->VisibleSize() - space * double(cards_.size());
  list->padding.left = list->padding.right = std::max(free / 2, 0.0);
  list->Reload();
}
Ref<ListCell> PopupListStorePopup::GetCellView(RecyclingList&, int dataIndex, int) {
  auto cell = list->TakeCell(cellTemplate);
  cell->item->Refresh(cards_[size_t(dataIndex)]);
  return cell;
}

void PopupListStorePopup::Show() {
  isHidden_ = false;
  Popup::Show();
}
void PopupListStorePopup::Hide() {
  isHidden_ = true;
  Popup::Hide();
}
void PopupListStorePopup::eachFrame() {
  auto params = GetParam<Params>();
  if (!isHidden_ && IsOpened() && params && params->updateCallback) params->updateCallback();
}

void PopupListStorePopup::OnToday() {
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  if (auto& closeForToday = GetParam<Params>()->closeToggle) closeForToday();
  Close();
}
