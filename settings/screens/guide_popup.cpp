#include "settings/screens/guide_popup.h"

#include "app/texts/locale.h"
#include "content/local_paths.h"
#include "content/managed.h"
#include "ui/ports.h"

COMPONENT(GuideListItemView)
COMPONENT(GuidePopup)
static const Layouts::For<GuidePopup> popup{"Prefabs/Popup/Custom/Popup_Guide"};

void GuideListItemView::SetItem(const GuideControl::Item& item) {
  WWWManaged::SetCdnTexture(image, item.image, nullptr, {}, false);
  description->text = LocaleControl::GetString(item.description);
}

// --- The menu

void GuidePopup::OnBuild() {
  Super::OnBuild();
  contentsScroll->source = this;
  topic_ = GetParam<Params>()->topic;
  for (auto& [group, header] : parentItems_) header->object()->destroyNow();
  parentItems_.clear();
  for (auto group : GuideControl::MenuList()) AddHeader(group);
  ShowTopic(topic_);
  startTask(ShowPlace());
}

void GuidePopup::AddHeader(int16_t group) {
  GuideParentMenuItemView::Param param;
  param.icon = icons->GetSprite(group);
  param.selectCode = topic_->Code();
  for (auto& topic : GuideControl::Topics(group)) {
    if (param.entries.empty()) param.title = topic->GroupName();
    param.entries.push_back({topic->Code(), topic->TabTitle()});
  }
  auto header = guideParentItem->object()->clone(menu->object())->get<GuideParentMenuItemView>();
  header->object()->name = std::to_string(group);
  parentItems_[group] = header;
  bool isOpen = group == topic_->Group();
  header->SetItem(param, [this](int16_t code) { OnTopic(code); });
  header->ChangeSelect(isOpen);
  header->RefreshArrow(isOpen);
  header->accordion->set(isOpen, false);
  header->accordion->changed.add([this, group](bool isOn) { OnHeader(group, isOn); });
  header->accordion->setGroup(menu);
}

void GuidePopup::OnHeader(int16_t group, bool isOpen) {
  parentItems_[group]->RefreshArrow(isOpen);
  if (!isOpen) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  for (auto& [each, header] : parentItems_) header->ChangeSelect(each == group);
  ShowTopic(GuideControl::Topics(group).front());
}

void GuidePopup::OnTopic(int16_t code) {
  if (isSilent_) return;
  UIPorts::PlaySound(AssetControl::SOUND_SELECT);
  ShowTopic(GuideControl::Find(code));
}

// Later topics stand at the end of the menu.
Task GuidePopup::ShowPlace() {
  constexpr int16_t lastAbove = 9;
  bool isBelow = topic_->Code() > lastAbove;
  co_await endOfFrame();
  column->setNormalized({0, isBelow ? 0.0 : 1.0});
}

// --- The topic

void GuidePopup::ShowTopic(Shared<GuideControl::Data> topic) {
  topic_ = std::move(topic);
  auto& header = parentItems_[topic_->Group()];
  isSilent_ = true;
  for (auto& entry : header->Entries()) entry->ChangeSelect(topic_->Code());
  if (auto entry = header->Find(topic_->Code())) entry->itemToggle->set(true);
  isSilent_ = false;
  contentsTitle->text = topic_->ContentTitle();
  contentsScroll->Reload();
}

int GuidePopup::GetNumberOfCells(RecyclingList&) { return int(topic_->ContentsList().size()); }

double GuidePopup::GetCellViewSize(RecyclingList&, int dataIndex) {
  constexpr double picture = 500;  // with the space around it
  tempText->text = LocaleControl::GetString(topic_->ContentsList()[size_t(dataIndex)].description);
  return tempText->preferredHeight() + picture;
}

Ref<ListCell> GuidePopup::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  cell->SetItem(topic_->ContentsList()[size_t(dataIndex)]);
  return cell;
}

void GuidePopup::OnBack() {
  UIPorts::PlaySound(AssetControl::SOUND_CANCEL);  // as its X does
  Super::OnBack();
}
