/*
 * Shows a long row of items with a few controls that go round and round. scroll_ holds the place,
 * and SetScroll carries a change of it on to which item each control shows, where the control
 * stands, what the owner is told and the scroll bar. Touches enter through Press and Drag, either
 * directly or from the contents component, and build up momentum_; eachFrameLate spends that as a
 * glide and draws an overshot list back. Build has to come before counts and indexes, so both
 * SetItemCount and the first frame call it.
 */
#include "widgets/controls/ui_draggable_circular_panel.h"

#include "widgets/kit/numbered_children.h"
#include "widgets/ui_camera.h"

COMPONENT(UIDraggableCircularPanel)
COMPONENT(UIDraggableCircularPanelContents)

namespace {

double Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

}  // namespace

// Works in tenths, cut off after half of one is added: 1.96 gives 20 tenths and so 2, 1.94 gives
// 19 and so 1. A place that lies a rounding error below a whole number thus still counts as that
// number. Ten times the value has to fit in an int32_t.
int32_t UIDraggableCircularPanel::FloatToInt(double v) { return int32_t(10 * v + 0.5) / 10; }

// --- Set-up.

void UIDraggableCircularPanel::Build() {
  // SetItemCount may come before the first frame; the second call must not collect the controls
  // again.
  if (std::exchange(isBuilt_, true)) return;
  ItemSize = std::max(1, ItemSize);
  // Rounded up, so that an item partly in view counts: a view of 250 with items of 100 gives 3.
  // ItemSize must be at least 1 by now, as it divides here and in the index sums.
  viewItemCount_ = (ViewSize + ItemSize - 1) / ItemSize;
  BuildItems();
  panel_ = ExternalPanel ? ExternalPanel : object()->get<UIPanel>();
  DragMomentumStopDistance = std::max(DragMomentumStopDistance, 0.0001f);
}

void UIDraggableCircularPanel::BuildItems() {
  if (!BasePositionTransfrom) return;
  // The place among the children becomes the control's lasting number, originalControlArrayIndex;
  // index and offsetIndex change whenever the control is given another item.
  for (auto& control : NumberedChildren(*BasePositionTransfrom)) {
    auto k = int32_t(items_.size());
    control->name = std::to_string(k);
    items_.push_back({control, k, DataIndex(k), k});
  }
  changes_.reserve(items_.size());
  UpdateItemTransforms();
}

void UIDraggableCircularPanel::whenFirstFrame() {
  Super::whenFirstFrame();
  Build();
  if (testItemCount != -1) SetItemCount(testItemCount, 0, true);
  if (!ScrollBar) return;
  ScrollBar->changed.add({this, &UIDraggableCircularPanel::OnScrollBar});
  ScrollBar->released.add({this, &UIDraggableCircularPanel::OnScrollBarPressEnd});
  ScrollBar->SetAlpha(ShowScrollBars == Always || IsScrollEnabled() ? 1 : 0);
}

void UIDraggableCircularPanel::whenDestroyed() {
  // Controls still in use are released while items_ is full, because SendData reads from it.
  for (int32_t k = 0; k < int32_t(items_.size()); ++k)
    if (auto& control = items_[size_t(k)].go; control && control->activeSelf()) SendData(k, false);
  items_.clear();
  Super::whenDestroyed();
}

void UIDraggableCircularPanel::eachFrameLate() {
  Super::eachFrameLate();
  double delta = UpdateRealTimeDelta();
  UpdateListAlgorithm(delta);
  UpdateDragAlgorithm(delta);
  UpdateScrollBarAlgorithm(delta);
}

// --- The data.

void UIDraggableCircularPanel::SetItemCount(int32_t count, double scrollPosition, bool forceUpdate) {
  // The maximum below depends on viewItemCount_, which Build works out.
  Build();
  itemCount_ = count;
  double behindView = CalcMaximumScrollBounds(count);
  // With 10 items of 100 in a view of 250, three whole items would end at 700 and leave the last
  // one cut off; this makes the end 1000 - 250 = 750. A circular list keeps 700, from which
  // CalcScrollBounds gets its full round of 700 + 300.
  bool endsInItem = ListAlgorithm != Circular && viewItemCount_ * ItemSize > ViewSize;
  maximumScroll_ = behindView < 0 ? 0 : endsInItem ? count * ItemSize - ViewSize : behindView;
  if (count > 0) {
    // Forgotten, so that the next index and the page are told again even if their numbers come out
    // the same.
    pageIndex_ = told_.pageIndex = nextFirstIndex_ = told_.nextFirstIndex = -1;
    return SetScroll(scrollPosition, forceUpdate);
  }
  // SetScroll does nothing without items, so the controls are hidden here.
  for (auto& item : items_)
    if (item.go) item.go->setActive(false);
}

int32_t UIDraggableCircularPanel::CalcIndex(int32_t idx) const {
  if (itemCount_ <= 0) return 0;
  switch (ListAlgorithm) {
    case Limit:
      // The upper end is one past the last item on purpose: its data index equals itemCount_,
      // which Contains refuses. With 10 items, no offset and first index 8, five controls get 8,
      // 9, 10, 10, 10, and the last three are hidden.
      return std::clamp(idx, 0, itemCount_ + ItemOffsetCount);
    case LimitSpring:
      return idx;
    case Circular:
      // The remainder of a negative number is negative in C++, hence the second step: -1 of 10
      // gives -1, then 9.
      return (idx % itemCount_ + itemCount_) % itemCount_;
  }
  return idx;
}

int32_t UIDraggableCircularPanel::ToControlIndex(int32_t idx) const {
  int32_t control = idx - firstIndex_;
  return control >= 0 && control < int32_t(items_.size()) ? control : -1;
}

// --- The place.

double UIDraggableCircularPanel::CalcScrollBounds(double pos) {
  switch (ListAlgorithm) {
    case Limit:
      return CalcScrollBoundsDefault(pos);
    case LimitSpring:
      springTarget_.reset();
      // The place itself stays out of bounds; only the way back is noted. Each later SetScroll
      // works it out anew, so it vanishes once the list is within bounds.
      if (pos != CalcScrollBoundsDefault(pos)) springTarget_ = CalcScrollBoundsDefault(pos);
      return pos;
    case Circular: {
      double round = maximumScroll_ + viewItemCount_ * ItemSize;
      // With a round of 1000, -30 becomes 970 and 1030 becomes 30.
      return pos < 0 ? round + std::fmod(pos, round) : pos > round ? std::fmod(pos, round) : pos;
    }
  }
  return pos;
}

// The order matters: UpdateItemIndexes sorts the controls and fills changes_, UpdateItemTransforms
// places them in that order, and UpdateItemFinally tells the owner and empties changes_ again.
void UIDraggableCircularPanel::SetScroll(double pos, bool force) {
  if (itemCount_ <= 0 || (pos == scroll_ && !force)) return;
  scroll_ = CalcScrollBounds(pos);
  UpdateItemIndexes(force);
  UpdateItemTransforms();
  UpdateItemFinally(force);
  UpdateScrollbars();
  if (force) StopDragAnimation();
}

void UIDraggableCircularPanel::SetScrollWithoutUpdate(double pos) {
  // Controls and owner learn nothing of this. A SetScroll to the same place afterwards needs
  // force, or it returns at once.
  if (itemCount_ > 0 && pos != scroll_) scroll_ = CalcScrollBounds(pos);
}

void UIDraggableCircularPanel::SetAnimateScroll(double pos) {
  // Ends any glide that is under way, so that the new one starts from a list at rest.
  SetScroll(scroll_, true);
  momentum_ = pos - scroll_;
  PlayDragAnimation();
}

void UIDraggableCircularPanel::SetFirstIndex(int32_t idx, bool animation) {
  double pos = CalcScrollBoundsDefault(idx * double(ItemSize));
  animation ? SetAnimateScroll(pos) : SetScroll(pos, true);
}

void UIDraggableCircularPanel::SetCenterIndex(int32_t cenIdx, bool animation) {
  // With items of 100 in a view of 250, item 4 gives 50 + 400 - 125 = 325: the view then spans 325
  // to 575, and both middles are at 450.
  double pos = CalcScrollBoundsDefault(CalcCenterScrollPos(cenIdx));
  animation ? SetAnimateScroll(pos) : SetScroll(pos, true);
}

void UIDraggableCircularPanel::SetNormalizedPos(double share) {
  // Shares outside 0..1 wrap round: -0.25 becomes 0.75 and 1.25 becomes 0.25. Exactly 1 is kept,
  // so that the end can be reached.
  if (share < 0) share = std::fmod(share, 1) + 1;
  if (share > 1) share = std::fmod(share, 1);
  SetScroll(share * maximumScroll_, false);
}

void UIDraggableCircularPanel::UpdateListAlgorithm(double delta) {
  if (!springTarget_ || isPressed_) return;
  constexpr double near = 0.001;
  // A share of what is left, so it slows down as it nears: at speed 15 and 1/60 s a quarter, which
  // is 10 of the first 40. It would never quite arrive, so a tiny step jumps to the target, which
  // is 0 or maximumScroll_ and thus a whole number.
  double step = (*springTarget_ - scroll_) * clamp01(SpringSpeed * delta);
  SetScroll(std::abs(step) <= near ? FloatToInt(*std::exchange(springTarget_, std::nullopt)) : scroll_ + step, false);
}

// --- The controls.

int32_t UIDraggableCircularPanel::DataIndex(int32_t idx) const {
  return ListAlgorithm == Circular ? CalcIndex(Value2Offset(idx)) : Value2Offset(idx);
}

// Those that show what is still in view go on showing it; the others get what has come into view.
void UIDraggableCircularPanel::UpdateItemIndexes(bool force) {
  int32_t first = CalcIndex(FloatToInt(scroll_) / ItemSize);
  // While the first item stays the same, changes_ stays empty and no data are sent.
  if (std::exchange(firstIndex_, first) == first && !force) return;

  changes_.assign(items_.size(), {});
  auto fill = [&](size_t k, auto control) {  // found from the end
    // The control is copied before it is erased, as erasing ends the iterator. Taking it out of
    // items_ also keeps it from being given to two places that want the same index.
    changes_[k] = {true, control->index, *control};
    items_.erase(std::next(control).base());
  };
  // First the controls that can keep their item. If four show 3 to 6 and the first becomes 4,
  // those with 4, 5 and 6 move up one place, and the one with 3 is left over for 7.
  for (size_t k = changes_.size(); k-- > 0;) {
    int32_t wanted = CalcIndex(first + int32_t(k));
    auto shows = std::find_if(items_.rbegin(), items_.rend(), [&](auto& item) { return item.index == wanted; });
    if (shows != items_.rend()) fill(k, shows);
  }
  for (size_t k = changes_.size(); k-- > 0;) {
    if (changes_[k].isFilled) continue;
    // There is one left for each open place, since every fill takes one control and closes one
    // place.
    fill(k, items_.rbegin());
    auto& item = changes_[k].target;
    item.index = CalcIndex(first + int32_t(k));
    if (item.go) item.go->name = std::to_string(item.index);
  }
  // From here on items_[k] is again the k-th control from the first in view, on which
  // ToControlIndex and the placing rely.
  for (auto& change : changes_) items_.push_back(change.target);

  for (auto& item : items_) {
    item.offsetIndex = DataIndex(item.index);
    bool isShown = ListAlgorithm == Circular || Contains(item.offsetIndex);
    if (item.go && item.go->activeSelf() != isShown) item.go->setActive(isShown);
  }
}

void UIDraggableCircularPanel::UpdateItemTransforms() {
  // At 230 with items of 100 this is 30, so the second control stands at 70 and the third at 170.
  // Beyond the start it is negative and shifts the row to the right, which leaves the gap that the
  // spring closes.
  int32_t cutOff = FloatToInt(scroll_) % ItemSize;  // of the first one
  for (size_t k = 0; k < items_.size(); ++k) {
    auto& control = items_[k].go;
    if (!control) continue;
    Vec3 place = control->localPosition();
    place.x = FloatToInt(int32_t(k) * ItemSize - cutOff);
    control->setLocalPosition(place);
  }
}

// --- What its owner is told.

void UIDraggableCircularPanel::SendData(int32_t control, bool isValid) {
  // A copy, because a listener may move the list and so rearrange items_ during the call.
  auto item = items_[size_t(control)];
  auto& event = isValid ? OnEventUpdateData : OnEventReleaseData;
  event({this, item.go, item.index, item.offsetIndex, control, item.originalControlArrayIndex});
}

bool UIDraggableCircularPanel::SendEventUpdateData(int32_t idx, bool isValid) {
  int32_t control = ContainsCurrentView(idx) ? ToControlIndex(idx) : -1;
  if (control >= 0) SendData(control, isValid);
  return control >= 0;
}

void UIDraggableCircularPanel::UpdateItemFinally(bool force) {
  double glide = isPressed_ && !isReleased_ ? CalcDragMomentumAll(momentum_) : momentum_;  // as if it were let go now
  nextFirstIndex_ = CalcIndex(FloatToInt((scroll_ + glide) / ItemSize));
  if (!isPressed_ && DragAlgorithm == Page) pageIndex_ = CalcIndex(FloatToInt((scroll_ + momentum_) / ItemSize));

  // What is told is noted before the event goes out, so a listener that scrolls the list doesn't
  // set off the same event again.
  if (std::exchange(told_.firstIndex, firstIndex_) != firstIndex_) OnEventUpdateCurrentIndex({this, firstIndex_});
  if (std::exchange(told_.nextFirstIndex, nextFirstIndex_) != nextFirstIndex_)
    OnEventUpdateNextIndex({this, nextFirstIndex_});
  if (DragAlgorithm == Page && std::exchange(told_.pageIndex, pageIndex_) != pageIndex_)
    OnEventUpdatePage({this, pageIndex_});

  for (size_t k = 0; k < changes_.size(); ++k) {
    auto& control = changes_[k].target.go;
    // changes_ and items_ have the same order here. Only controls with another item are told,
    // unless forced; one that was just hidden gets the release event instead.
    if (control && (force || changes_[k].oldIndex != items_[k].index)) SendData(int32_t(k), control->activeSelf());
  }
  changes_.clear();

  double before = std::exchange(told_.scroll, scroll_);
  if (before != scroll_) OnEventUpdateScroll({this, before});
}

// --- The glide.

void UIDraggableCircularPanel::PlayDragAnimation() {
  momentumStart_ = momentum_;
  momentumShare_ = 1;
}

void UIDraggableCircularPanel::UpdateDragAccumulate() { momentum_ = CalcDragMomentumAll(momentum_); }

void UIDraggableCircularPanel::StopDragAnimation() { momentum_ = momentumStart_ = momentumShare_ = 0; }

void UIDraggableCircularPanel::UpdateDragAlgorithm(double delta) {
  if (momentum_ == 0 || isPressed_) return;
  // At strength 9 and 1/60 s, 0.15 of the rest is made: 30 of 200. momentumShare_ caps this in
  // long frames, and falls from 1 towards the minimum as the glide runs out.
  double step = momentum_ * std::clamp(DragMomentumUpdateStrength * delta, 0.0, momentumShare_);
  // Taken off before SetScroll, so that scroll_ + momentum_, from which the next first index
  // comes, keeps pointing at the same goal.
  momentum_ -= step;
  momentumShare_ = momentumStart_ == 0 ? 1 : lerp(DragMomentumUpdateSpeedMinimum, 1, momentum_ / momentumStart_);
  double pos = scroll_ + step;
  if (std::abs(momentum_) <= DragMomentumStopDistance) {
    // The small rest is added at once and the list ends on a whole unit. The glide is cleared
    // first, so that SetScroll reports the resting place.
    pos = FloatToInt(pos + momentum_);
    StopDragAnimation();
  }
  SetScroll(pos, false);
}

// Where a glide of the finger's making leads.
double UIDraggableCircularPanel::CalcDragMomentumAll(double momentum) {
  double whole = dragged_ * DragMomentumAccumulateScale;
  // The power is taken of the size alone and the sign put back, since a negative base with a
  // broken exponent has no real result: -5 to the power of 2 becomes -25.
  if (std::abs(whole) >= 1) whole = std::copysign(std::pow(std::abs(whole), DragMomentumAccumulateAcceleration), whole);
  double glide = whole + momentum;
  return DragAlgorithm == Page ? CalcNextPagePos(glide / ItemSize) - scroll_ : glide;
}

double UIDraggableCircularPanel::CalcNextPagePos(double moveCount) {
  constexpr double lessThanHalf = 0.4;  // so that one item more isn't nearer
  PageMoveLimit = std::max(PageMoveLimit, 1.0f);
  double most = PageMoveLimit - lessThanHalf, move = std::clamp(moveCount, -most, most);
  // Adding half an item picks the nearest one. From 200 with items of 100 and a limit of 1, a hard
  // flick is cut to 0.6 items: (200 + 60 + 50) / 100 gives page 3.
  int32_t page = FloatToInt((scroll_ + move * ItemSize + ItemSize / 2.0) / ItemSize);
  return CalcScrollBounds(page * ItemSize);
}

// --- Touches.

void UIDraggableCircularPanel::OnPress(bool isPressed) {
  // A release passes even when the list is inactive, or it would stay pressed.
  if (active() || !isPressed) Press(isPressed);
}

void UIDraggableCircularPanel::OnDrag(Vec2) {
  if (active() && (!UseDragBounds || (panel_ && panel_->isHit))) Drag();
}

void UIDraggableCircularPanel::Press(bool isPressed) {
  if (isPressed && IsLock) return;
  if (!isPressed && dragId_ == UICamera::currentTouchID) dragId_ = noTouch;
  if (std::exchange(isPressed_, isPressed) == isPressed || !active()) return;
  if (isPressed) {
    isDragHold_ = DragHoldDistance > 0;
    // A press stops the list; with pages, what was left of the glide is first turned into the way
    // to a whole item.
    momentum_ = DragAlgorithm == Page ? CalcNextPagePos(momentum_ / ItemSize) - scroll_ : 0;
    momentumWeight_ = 1;
    dragged_ = 0;
    dragHitPos_ = UICamera::lastHit.point;
    dragPlane_ = {object()->position(), object()->rotation() * Vec3(0, 0, -1)};
    isReleased_ = false;
    OnEventDragStart(this);
  } else {
    // The glide must be final before PlayDragAnimation notes it as the starting amount.
    UpdateDragAccumulate();
    PlayDragAnimation();
    isReleased_ = true;
    OnEventDragEnd(this);
    if (!isDragHold_) OnEventDragSucceed(this);
  }
}

std::optional<Vec3> UIDraggableCircularPanel::TouchOnPlane() const {
  if (!UICamera::currentCamera) return {};
  Vec2 touch = UICamera::currentTouch->pos;
  Vec3 from = UICamera::currentCamera->toWorld(touch), ray = UICamera::currentCamera->toWorld(touch, 1) - from;
  // Both are measured along the normal, so their quotient says how many rays lead to the plane. A
  // ray parallel to it never meets it.
  double toPlane = Dot(dragPlane_.point - from, dragPlane_.normal), aStep = Dot(ray, dragPlane_.normal);
  if (aStep == 0) return {};
  return from + ray * (toPlane / aStep);
}

void UIDraggableCircularPanel::Drag() {
  if (IsLock || !active() || !UICamera::currentTouch) return;
  if (dragId_ == noTouch) dragId_ = UICamera::currentTouchID;
  UICamera::currentTouch->clickNotification = UICamera::ClickNotification::BasedOnDelta;
  auto hit = TouchOnPlane();
  if (!hit) return;
  Vec3 way = dragHitPos_ - *hit;  // the list's, against the finger's
  if (isDragHold_) {
    int32_t pixels = Screen::height() / 2;  // a unit of the world
    // dragHitPos_ stays put until the hold ends, so the whole way since the press is measured, not
    // that of one frame.
    if (length({way.x * pixels, way.y * pixels, way.z}) < DragHoldDistance) return;
    isDragHold_ = false;
    way.x = std::max(way.x * pixels - DragHoldDistance, 0.0) / pixels;
  }
  dragHitPos_ = *hit;
  if (way.x == 0 && way.y == 0) return;

  double x = BasePositionTransfrom->toLocal().direction(way).x;
  // The weight shrinks with each call. Steps of 2 at amount 35 and scale 0.67 leave 70, then (70 +
  // 70) * 0.67 = 93.8, then about 73.5, so a long drag fades out. It comes before SetScroll, which
  // forecasts the next index from it.
  momentum_ = (momentum_ + x * DragMomentumAmount) * clamp01(momentumWeight_);
  momentumWeight_ *= DragMomentumTimeScale;
  dragged_ += x;
  SetScroll(scroll_ + x * DragFixedScale, false);
  OnEventDragging(this);
}

// --- The scroll bar.

void UIDraggableCircularPanel::UpdateScrollbars() {
  if (!panel_ || !ScrollBar) return;
  // Makes OnScrollBar ignore the value written here, which would otherwise count as the player's
  // and end the glide.
  ignoreScrollBar_ = true;
  ScrollBar->SetValue(IsScrollEnabled() ? NormalizedPos() : 0);
  ignoreScrollBar_ = false;
}

void UIDraggableCircularPanel::UpdateScrollBarAlgorithm(double delta) {
  if (!ScrollBar || ShowScrollBars == Always) return;
  constexpr double appearing = 6, fading = -3;  // a second
  bool isWanted = IsScrollEnabled() && (ShowScrollBars != WhenDragging || dragId_ != noTouch);
  // Full in a sixth of a second, gone in a third.
  double alpha = clamp01(ScrollBar->Alpha() + (isWanted ? appearing : fading) * delta);
  if (alpha != ScrollBar->Alpha()) ScrollBar->SetAlpha(alpha);
}

void UIDraggableCircularPanel::OnScrollBar() {
  if (ignoreScrollBar_) return;
  // Only the first change of a press stops the glide and tells the listeners; the others just move
  // the list.
  if (!std::exchange(isScrollBarPress_, true)) {
    StopDragAnimation();
    OnScrollStartAndStop(false);
  }
  SetNormalizedPos(ScrollBar->Value());
}

void UIDraggableCircularPanel::OnScrollBarPressEnd() {
  isScrollBarPress_ = false;
  OnScrollStartAndStop(true);
  // The glide was stopped at the start, so this leads to the nearest item: from 240 with items of
  // 100 back to 200, a way of -40.
  if (DragAlgorithm == Page) momentum_ = CalcNextPagePos(momentum_ / ItemSize) - scroll_;
  PlayDragAnimation();
}

// --- On a control.

void UIDraggableCircularPanelContents::whenCreated() {
  Super::whenCreated();
  if (!panel) return;
  if (!draggableCircularPanel) draggableCircularPanel = panel->object()->get<UIDraggableCircularPanel>();
  if (!draggableCircularPanel) draggableCircularPanel = panel->object()->add<UIDraggableCircularPanel>();
  panel = nullptr;
}

void UIDraggableCircularPanelContents::whenFirstFrame() {
  Super::whenFirstFrame();
  // Only now, so that a list set by whenCreated or by hand comes first.
  if (!draggableCircularPanel) draggableCircularPanel = object()->getInParents<UIDraggableCircularPanel>();
}

void UIDraggableCircularPanelContents::OnPress(bool isPressed) {
  if (!block_ && (active() || !isPressed) && draggableCircularPanel) draggableCircularPanel->Press(isPressed);
}

void UIDraggableCircularPanelContents::OnDrag(Vec2) {
  if (!active() || !draggableCircularPanel) return;
  draggableCircularPanel->Drag();
  if (!UICamera::currentTouch) return;
  UICamera::currentTouch->pressed = draggableCircularPanel->object();  // it gets the rest of the touch
  // The message reaches this component's own OnPress, too; without the block it would release the
  // list in the middle of the drag.
  block_ = true;
  object()->send("OnPress", false);  // to the buttons beside it
  block_ = false;
}
