#include "ui/guide_menu/guide_menu_item_views.h"

COMPONENT(GuideChildMenuItemView)
COMPONENT(GuideParentMenuItemView)

namespace {

void Switch(const Ref<Object>& part, bool isOn) {
  if (part) part->setActive(isOn);
}
void ShowMarks(const auto& view, GuideMenuMarks marks) {
  Switch(view.newMark, marks.newmark);
  Switch(view.freeMark, marks.freemark);
  Switch(view.eventMark, marks.eventmark);
}
void ShowLook(const auto& view, bool isSelected) {
  Switch(view.normal, !isSelected);
  Switch(view.select, isSelected);
}

}  // namespace

// --- An entry

void GuideChildMenuItemView::Refresh(const Param& param) {
  code_ = param.code;
  normalTitle->text = selectTitle->text = param.title;
}
void GuideChildMenuItemView::RefreshMarks(GuideMenuMarks marks) { ShowMarks(*this, marks); }
void GuideChildMenuItemView::ChangeSelect(int16_t code) { ShowLook(*this, code == code_); }

// --- A section

void GuideParentMenuItemView::SetItem(const Param& param, OnEntry onEntry) {
  auto chosen = std::ranges::find(param.entries, param.selectCode, &GuideChildMenuItemView::Param::code);
  if (chosen == param.entries.end()) chosen = param.entries.begin();
  for (auto& entry : param.entries) {
    auto view = guideChildItem->object()->clone(childItemGroup->object())->get<GuideChildMenuItemView>();
    view->object()->name = std::to_string(entry.code);
    view->Refresh(entry);
    view->ChangeSelect(chosen->code);
    view->itemToggle->set(&entry == &*chosen, false);
    view->object()->setActive(true);
    view->itemToggle->setGroup(childItemGroup);
    view->itemToggle->changed.add([onEntry, code = entry.code](bool isOn) {
      if (isOn) onEntry(code);
    });
    entries_.push_back(view);
  }
  RefreshParam(param);
  for (auto& view : entries_) view->RefreshMarks(param.marks);
}

void GuideParentMenuItemView::RefreshChildList(const Param& param, OnEntry onEntry) {
  for (auto& view : std::exchange(entries_, {})) view->object()->destroyNow();
  SetItem(param, std::move(onEntry));
  accordion->showOn(false);
}

void GuideParentMenuItemView::RefreshParam(const Param& param) {
  normalTitle->text = selectTitle->text = param.title;
  if (icon && param.icon) icon->sprite = param.icon;
  RefreshMarks(param.marks);
  remain_ = param.remain;
  clock_ = 0;
  Switch(remainedTimeObj, remain_ != nullptr);
  object()->setActive(param.objActive);
}
void GuideParentMenuItemView::RefreshMarks(GuideMenuMarks marks) { ShowMarks(*this, marks); }
void GuideParentMenuItemView::ChangeSelect(bool isSelected) { ShowLook(*this, isSelected); }
void GuideParentMenuItemView::RefreshArrow(bool isOpen) {
  if (arrow) arrow->setRotation(Quat::degrees(isOpen ? pressedRotation : Vec3()));
}

Ref<GuideChildMenuItemView> GuideParentMenuItemView::Find(int16_t code) const {
  auto found = std::ranges::find(entries_, code, [](auto& view) { return view->Code(); });
  return found == entries_.end() ? nullptr : *found;
}

void GuideParentMenuItemView::eachFrame() {
  constexpr double interval = 0.5;
  if (!remain_ || !remainedTimeTxt || (clock_ > 0 && Time::unscaledNow() - clock_ < interval)) return;
  clock_ = Time::unscaledNow();
  remainedTimeTxt->text = remain_();
}
