#include "store/screens/store_menu_list_view.h"

#include "app/texts/locale.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "specialstores/shop/my_store_info_control.h"

COMPONENT(StoreMenuListView)

namespace {

using Menu = Shared<StoreMenuControl::Data>;

const StoreMenuControl::List& MenusOf(int16_t tabGroup) {
  StoreMenuControl::UpdateDisplayList(tabGroup);
  return StoreMenuControl::DisplayList();
}

// Free diamonds are offered in one region only: elsewhere the next menu opens.
Menu FirstOf(int16_t tabGroup) {
  auto& menus = MenusOf(tabGroup);
  bool isHidden =
      !menus.empty() && menus[0]->Code() == StoreMenuControl::FreeDiamond && NetworkControl::Region() != "KR";
  size_t first = isHidden ? 1 : 0;
  return first < menus.size() ? menus[first] : nullptr;
}

GuideMenuMarks MarksOf(const StoreMenuControl::Data& menu, bool isNew) {
  bool isEvent = menu.BadgeIconType() == StoreMunuBadgeType::EVENT;
  return {.newmark = isNew, .freemark = !isEvent && menu.IsFree(), .eventmark = isEvent};
}

std::string TimeOfMyStore() {
  auto goods = MyStoreInfoControl::DisplayData();
  auto now = TimeControl::CurrentTime();
  if (!goods || goods->EndTime() < now) return LocaleControl::GetString(181600005);
  return TimeControl::GetTimeString(goods->EndTime() - now) + " " + LocaleControl::GetString(181600042);
}

void SetMyStore(GuideParentMenuItemView::Param& param) {
  auto goods = MyStoreInfoControl::DisplayData();
  param.objActive = goods && goods->IsDisplayed(TimeControl::CurrentTime());
  param.marks.newmark = MyStoreInfoControl::IsNew;
  if (param.objActive && !goods->IsUnlimited()) param.remain = &TimeOfMyStore;
}

}  // namespace

GuideParentMenuItemView::Param StoreMenuListView::GetMenuItemParam(int16_t tabGroup) const {
  GuideParentMenuItemView::Param param;
  param.selectCode = selectedCode_;
  param.icon = icons->GetSprite(tabGroup);
  auto text = [](std::optional<int64_t> code) { return LocaleControl::GetString(int32_t(code.value_or(0))); };
  for (auto& entry : MenusOf(tabGroup)) {
    if (param.entries.empty()) param.title = text(entry->TapGroupName());
    param.entries.push_back({entry->Code(), text(entry->TapName())});
    if (entry->Code() == StoreMenuControl::MyStore) SetMyStore(param);
  }
  return param;
}

GuideParentMenuItemView::OnEntry StoreMenuListView::TellEntry() {
  return [this](int16_t code) {
    if (!onlyRefresh_ && OnMenuSelected) OnMenuSelected(EVENT::ChildStoreMenu, StoreMenuControl::Find(code));
  };
}

void StoreMenuListView::OnHeader(int16_t tabGroup, bool isOpen) {
  parentItems_[tabGroup]->RefreshArrow(isOpen);
  if (!isOpen || onlyRefresh_) return;
  auto first = FirstOf(tabGroup);
  RefreshMenuItem(tabGroup, false);
  if (first && OnMenuSelected) OnMenuSelected(EVENT::ParentStoreMenu, first);
}

void StoreMenuListView::AddHeader(int16_t tabGroup, bool isOpen) {
  auto header = menuParentItem->object()->clone(menu->object())->get<GuideParentMenuItemView>();
  header->object()->name = std::to_string(tabGroup);
  parentItems_[tabGroup] = header;
  header->SetItem(GetMenuItemParam(tabGroup), TellEntry());
  header->ChangeSelect(isOpen);
  header->RefreshArrow(isOpen);
  header->accordion->set(isOpen, false);
  header->accordion->changed.add([this, tabGroup](bool isOn) { OnHeader(tabGroup, isOn); });
  header->accordion->setGroup(menu);
}

void StoreMenuListView::UpdateMenuItems() {
  for (auto& [tabGroup, first] : StoreMenuControl::MapTapGroup())
    if (!parentItems_.contains(tabGroup) && StoreMenuControl::HasParentsStoreItem(first))
      AddHeader(tabGroup, tabGroup == selectedGroup_);
}

void StoreMenuListView::RefreshMenuList(const std::vector<int16_t>& tabGroups) {
  for (auto tabGroup : tabGroups) {
    auto header = parentItems_.find(tabGroup);
    if (header == parentItems_.end()) continue;
    auto param = GetMenuItemParam(tabGroup);
    param.objActive = param.objActive && !param.entries.empty();
    header->second->RefreshChildList(param, TellEntry());
  }
  RefreshItems(true);  // also makes the headers that are missing
}

// A header shows what any of its entries does. Free things count only where nothing else is announced.
void StoreMenuListView::RefreshItems(bool isOnlyCheck) {
  UpdateMenuItems();
  for (auto& [tabGroup, first] : StoreMenuControl::MapTapGroup()) {
    auto found = parentItems_.find(tabGroup);
    auto header = found == parentItems_.end() ? nullptr : found->second;
    auto menus = MenusOf(tabGroup);
    if (menus.empty() && header) header->object()->setActive(false);
    GuideMenuMarks all;
    for (auto& entry : menus) {  // those without a header are seen as well, or the lobby would count them for ever
      auto marks = MarksOf(*entry, StoreMenuControl::CheckNewMark(entry->Code(), isOnlyCheck));
      if (auto view = header ? header->Find(entry->Code()) : nullptr) view->RefreshMarks(marks);
      all.newmark |= marks.newmark;
      all.freemark |= marks.freemark;
      all.eventmark |= marks.eventmark;
    }
    all.freemark &= !all.eventmark;
    if (header) header->RefreshMarks(all);
  }
}

void StoreMenuListView::RefreshMyStoreMenuItem(bool isRunning) {
  auto entry = StoreMenuControl::Find(StoreMenuControl::MyStore);
  auto header = entry ? parentItems_.find(entry->TapGroup()) : parentItems_.end();
  if (header == parentItems_.end()) return;
  auto param = GetMenuItemParam(entry->TapGroup());
  param.objActive = isRunning;
  header->second->RefreshParam(param);
}

void StoreMenuListView::RefreshMenuItem(int16_t tabGroup, bool isSilent) {
  onlyRefresh_ = isSilent;
  for (auto& [each, header] : parentItems_) {
    header->ChangeSelect(each == tabGroup);
    if (each == tabGroup) header->accordion->set(true);
  }
  onlyRefresh_ = false;
}

void StoreMenuListView::RefreshChildMenu(int16_t tabGroup, int16_t code, bool isSilent) {
  auto header = parentItems_.find(tabGroup);
  if (header == parentItems_.end()) return;
  onlyRefresh_ = isSilent;
  for (auto& entry : header->second->Entries()) entry->ChangeSelect(code);
  if (auto entry = header->second->Find(code)) entry->itemToggle->set(true);
  onlyRefresh_ = false;
}

// While sections open and close, everything moves.
static Task KeepInSight(Ref<Object> entry, Ref<ScrollView> column) {
  constexpr double opening = 0.35;
  for (double end = Time::now() + opening; Time::now() < end && !column->isDragged();) {
    co_await nextFrame();
    if (!entry) co_return;
    double at = 0;
    for (auto part = entry; part != column->viewport; part = part->parent()) at += part->localPosition().y;
    auto area = entry->rect(), window = column->viewport->rect();
    double above = at + area.yMax() - window.yMax(), below = window.yMin() - at - area.yMin();
    if (double way = below > 0 ? below : -std::max(above, 0.0); way != 0)
      column->placeContent(column->content->anchoredPosition() + Vec2{0, way});
  }
}
void StoreMenuListView::ScrollTo(int16_t tabGroup, int16_t code) {
  auto header = parentItems_.find(tabGroup);
  if (header == parentItems_.end()) return;
  if (auto entry = header->second->Find(code))
    startTask(KeepInSight(entry->object(), menu->object()->getInParents<ScrollView>()));
}
