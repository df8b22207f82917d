#include "ui/list/picker_view.h"

#include "ui/ports.h"
#include "ui/ui_extension.h"

// Of the content, in its own units.
double PickerScroll::WayTo(Ref<Object> item) const {
  auto& view = viewport ? *viewport : *object();
  auto parent = content->parent();
  double middle = parent->toLocal().point(view.toWorld().point(view.rect().center())).y;
  return middle - parent->toLocal().point(item->toWorld().point(item->rect().center())).y;
}

void PickerScroll::ScrollTo(Ref<Object> item) {
  stop(way_);
  Vec2 from = content->anchoredPosition(), way{0, WayTo(item)};
  way_ = startTask(tween(0.3, Ease::Out, [this, from, way](double share) {
    velocity = {};
    placeContent(from + way * share);
  }));
}

void PickerScroll::beginDrag(const PointerEvent& event) {
  stop(way_);
  Super::beginDrag(event);
}

void PickerScroll::endDrag(const PointerEvent& event) {
  Super::endDrag(event);
  isReleased_ = true;
}

void PickerScroll::eachFrameLate() {
  Super::eachFrameLate();
  if (!std::exchange(isReleased_, false) || isDragged()) return;
  Ref<Object> nearest;
  auto distance = [this](Ref<Object> item) { return std::abs(WayTo(item) - flight().y); };
  for (auto& item : content->children())
    if (item->activeSelf() && (!nearest || distance(item) < distance(nearest))) nearest = item;
  if (!nearest) return;
  ScrollTo(nearest);
  picked(nearest);
}

void PickerView::whenCreated() {
  Super::whenCreated();
  scrollRect->picked = [this](Ref<Object> item) { holderText->text = item->get<Label>()->text; };
}

void PickerView::Refresh(const std::optional<std::vector<std::string>>& args, CloseCallback closeCallback,
                         const std::optional<std::string>& initText, const std::string& okText) {
  BtnOkText->text = okText;
  closeCallback_ = std::move(closeCallback);
  if (args) {
    if (items.empty()) Build(*args, initText);
    Hide();
    return;
  }
  Show();
  if (auto item = std::exchange(initPickerItem_, {})) scrollRect->ScrollTo(item->object());
}

void PickerView::Build(const std::vector<std::string>& entries, const std::optional<std::string>& initText) {
  Show();
  for (auto& entry : entries) {
    AddItem(entry);
    if (entry == initText) initPickerItem_ = items.back();
  }
  if (items.empty()) return;
  // Room for the first and the last entry to come to the middle.
  double room = UIExtension::GetHeight(scrollRect) - UIExtension::GetHeight(items[0]);
  layoutGroup->padding.y = layoutGroup->padding.w = room / 2;
  rebuildLayout(layoutGroup->object());
  scrollRect->ScrollTo(items[0]->object());
  SetHolderText(entries, initText.value_or(entries[0]));
}

void PickerView::AddItem(const std::string& name) {
  auto item = pickerItem->object()->clone(layoutGroup->object());
  item->name = name;
  item->get<Label>()->text = name;
  item->setActive(true);
  items.push_back(item->get<Label>());
}

void PickerView::SetHolderText(const std::vector<std::string>& list, const std::string& text) {
  if (list.empty()) return;
  bool isThere = std::find(list.begin(), list.end(), text) != list.end();
  holderText->text = isThere ? text : list[0];
}

void PickerView::OnClose(int index) {
  if (index == 1) UIPorts::PlaySound(UIPorts::selectSound);
  closeCallback_(holderText->text);
  Hide();
}

COMPONENT(PickerScroll)
COMPONENT(PickerView)
