#include "ui/list/recycling_list.h"

#include "ui/ui_extension.h"

namespace {

constexpr double hair = 0.01;         // a cell that shows less of itself isn't in the view
constexpr double longestWay = 20000;  // further than a finger or a flight moves a list in one frame

}  // namespace

// Views fill their lists in their own whenCreated, which runs before that of the list.
void RecyclingList::Prepare() {
  if (container_) return;
  scroll_ = object()->get<ScrollView>();
  if (!scroll_) scroll_ = object()->add<ScrollView>();
  isAcross_ = scroll_->horizontal || !scroll_->vertical;
  (isAcross_ ? scroll_->vertical : scroll_->horizontal) = false;

  auto make = [this](std::string_view name) {
    if (auto copied = object()->find(name)) copied->destroyNow();  // this list is a clone
    return UIExtension::CreateUIObject(name, object(), {});
  };
  spareCells_ = make("Spare");
  spareCells_->setActive(false);
  container_ = scroll_->content = make("Container");
  container_->setSiblingIndex(0);  // below a scroll bar
  for (auto spacer : {"First", "Last"}) UIExtension::CreateUIObject(spacer, container_, {});
  scroll_->moved.add({this, &RecyclingList::Follow});
}

Ref<ScrollView> RecyclingList::GetScrollView() {
  Prepare();
  return scroll_;
}

void RecyclingList::Do(std::function<void()> work) {
  Prepare();
  later_.push_back(std::move(work));
  if (isBusy_) return;
  struct Busy {
    bool& flag;
    explicit Busy(bool& f) : flag(f) { flag = true; }
    ~Busy() { flag = false; }
  } busy(isBusy_);
  while (!later_.empty() && object()) {
    auto next = std::move(later_.front());
    later_.erase(later_.begin());
    next();
    if (object()) FillView();
  }
}

// Whatever moves the list while it is busy is seen when it has finished.
void RecyclingList::Follow(Vec2) {
  if (!isBusy_) Do([] {});
}

// --- What its users ask for.

void RecyclingList::Reload(double position) {
  Do([this, position] {
    CutShort();
    scroll_->setEnabled(enabled());
    for (auto& cell : cells_) PutAway(cell);
    cells_.clear();
    Measure();
    ScrollTo(position * (row_.Repeats() ? row_.Length() : Within(row_.Length())));
  });
}

void RecyclingList::RefreshVisible() {
  Do([this] {
    for (auto& cell : cells_)
      if (cell) cell->RefreshCellView();
  });
}

void RecyclingList::DiscardCells() {
  Do([this] {
    CutShort();
    for (auto& cell : cells_) PutAway(cell);
    cells_.clear();
    for (auto& cell : spares_)
      if (cell) cell->object()->destroyNow();
    spares_.clear();
    row_ = {};
  });
}

double RecyclingList::ScrollPosition() const {
  if (!container_) return 0;
  Vec2 at = container_->anchoredPosition();
  return (isAcross_ ? -at.x : at.y) - origin_;
}

void RecyclingList::SetScrollPosition(double position) {
  Do([this, position] {
    CutShort();
    ScrollTo(Within(position));
  });
}

void RecyclingList::JumpTo(int dataIndex, const Settings& settings, double time, Action done, Direction direction) {
  Do([=, this] {
    CutShort();
    if (Count() == 0) return done();
    int index = std::clamp(dataIndex, 0, Count() - 1);
    double now = ScrollPosition();
    Begin({now, PlaceOf(index, settings, now, direction), time, settings.ease, done});
  });
}

int RecyclingList::FirstVisible() const { return cells_.empty() ? -1 : row_.Entry(first_); }
int RecyclingList::LastVisible() const { return cells_.empty() ? -1 : row_.Entry(first_ + int(cells_.size()) - 1); }

double RecyclingList::VisibleSize() const {
  Rect view = object()->rect();
  return isAcross_ ? view.width : view.height;
}

bool RecyclingList::IsPressed() const {
  if (scroll_ && scroll_->isDragged()) return true;
  return std::any_of(Input::touches().begin(), Input::touches().end(), [this](const Touch& touch) {
    if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) return false;
    auto at = Pointers::under(touch.position);
    while (at && at != object()) at = at->parent();
    return bool(at);
  });
}

// --- How it moves.

Vec2 RecyclingList::ContainerAt(double position) const {
  double at = origin_ + position;
  return isAcross_ ? Vec2{-at, 0} : Vec2{0, at};
}
void RecyclingList::ScrollTo(double position) { scroll_->placeContent(ContainerAt(position)); }

double RecyclingList::Within(double position) const {
  if (row_.Repeats()) return position;
  return std::clamp(position, 0.0, std::max(row_.Length() - VisibleSize(), 0.0));
}

// The position of the list at which the cell lies as the settings want it. Of the many in a repeating row: the one that
// is reached from `from` in this direction.
double RecyclingList::PlaceOf(int dataIndex, const Settings& settings, double from, Direction direction) const {
  double space = settings.countSpacing ? row_.Spacing() : 0;
  double point = row_.Start(dataIndex) - space / 2 + settings.point * (row_.Size(dataIndex) + space);
  double place = point - settings.offset * VisibleSize();
  if (!row_.Repeats()) return Within(place);
  double rounds = (from - place) / row_.Length(), none = hair / row_.Length();
  rounds = direction == Next       ? std::ceil(rounds - none)
           : direction == Previous ? std::floor(rounds + none)
                                   : std::round(rounds);
  return place + rounds * row_.Length();
}

void RecyclingList::Begin(Glide glide) {
  glide_ = std::move(glide);
  if (glide_->time <= 0) GoOn(0);
}

void RecyclingList::GoOn(double seconds) {
  glide_->passed += seconds;
  double share = glide_->time > 0 ? std::min(glide_->passed / glide_->time, 1.0) : 1;
  scroll_->velocity = {};
  ScrollTo(glide_->from + (glide_->to - glide_->from) * ease(glide_->ease, share));
  if (share < 1) return;
  FillView();
  Glide arrived = *std::exchange(glide_, {});
  arrived.done();
  if (arrived.snapsTo < 0) return;
  int sinceFirst = arrived.snapsTo - FirstVisible();
  snapped(*this, first_ + (sinceFirst < 0 ? sinceFirst + Count() : sinceFirst), arrived.snapsTo);
}

// Another movement begins.
void RecyclingList::CutShort() {
  isReleased_ = false;
  scroll_->velocity = {};
  if (auto cut = std::exchange(glide_, {})) cut->done();
}

// Glides to the cell that is nearest to where the list would come to rest by itself. However quick the finger was, that
// is at most one view away: it turns one page.
void RecyclingList::Snap() {
  double flight = isAcross_ ? -scroll_->flight().x : scroll_->flight().y;
  double now = ScrollPosition(), rest = now + std::clamp(flight, -VisibleSize(), VisibleSize());
  int nearest = -1;
  double to = 0;
  for (int i = 0; i < Count(); ++i) {
    double place = PlaceOf(i, snapSettings, rest, Nearest);
    if (nearest < 0 || std::abs(place - rest) < std::abs(to - rest)) nearest = i, to = place;
  }
  if (nearest >= 0) Begin({now, to, snapSettings.time, snapSettings.ease, {}, nearest});
}

bool RecyclingList::pointer(const PointerEvent& event) {
  // The scroll view takes a drag, or leaves it to a list around this one.
  if (glide_ && scroll_->isDragged()) Do([this] { CutShort(); });
  if (event.kind == PointerEvent::EndDrag) isReleased_ = true;
  return Super::pointer(event);
}

void RecyclingList::eachFrameLate() {
  Super::eachFrameLate();
  if (isReleased_ && !scroll_->isDragged()) {
    isReleased_ = false;
    if (snapping) Do([this] { Snap(); });
  }
  if (glide_)
    Do([this] {
      if (glide_) GoOn(Time::unscaledDelta());
    });
  // A list that is pulled or flies soon needs again what has left its view.
  if (!glide_ && !scroll_->isDragged() && scroll_->velocity == Vec2()) DropSpares();
}

void RecyclingList::whenCreated() {
  Super::whenCreated();
  Prepare();
  scroll_->setEnabled(enabled());
}

void RecyclingList::whenEnabled() {
  Super::whenEnabled();
  scroll_->setEnabled(true);
}

void RecyclingList::whenDisabled() {
  Super::whenDisabled();
  if (scroll_) scroll_->setEnabled(enabled());
}

// --- Its cells.

void RecyclingList::Measure() {
  if (loop)
    row_.Begin(0, 0, spacing, true);
  else if (isAcross_)
    row_.Begin(padding.left, padding.right, spacing, false);
  else
    row_.Begin(padding.top, padding.bottom, spacing, false);
  int count = source ? source->GetNumberOfCells(*this) : 0;
  for (int i = 0; i < count; ++i) row_.Add(source->GetCellViewSize(*this, i));
  origin_ = row_.Repeats() ? longestWay : 0;

  // To the sides it fills the view but for the padding. This pivot keeps it there with an anchored position of 0.
  auto pivot = [](double before, double after) { return before + after != 0 ? before / (before + after) : 0.5; };
  double length = row_.Length() + 2 * origin_;
  if (isAcross_) {
    container_->setAnchorMin({0, 0});
    container_->setAnchorMax({0, 1});
    container_->setPivot({0, pivot(padding.bottom, padding.top)});
    container_->setSizeDelta({length, -padding.bottom - padding.top});
  } else {
    container_->setAnchorMin({0, 1});
    container_->setAnchorMax({1, 1});
    container_->setPivot({pivot(padding.left, padding.right), 1});
    container_->setSizeDelta({-padding.left - padding.right, length});
  }
}

// Puts away the cells that have left the view, and asks for those that have come into it.
void RecyclingList::FillView() {
  if (double size = VisibleSize(); size != std::exchange(shownSize_, size)) ScrollTo(Within(ScrollPosition()));
  if (row_.Repeats()) TurnBack();

  double from = ScrollPosition() + hair, to = ScrollPosition() + VisibleSize() - hair;
  int first = row_.FirstBehind(from), end = first;
  while (from < to && row_.Has(end) && row_.Start(end) < to) ++end;

  auto behindLast = [this] { return first_ + int(cells_.size()); };
  for (; !cells_.empty() && behindLast() > end; cells_.pop_back()) PutAway(cells_.back());
  for (; !cells_.empty() && first_ < first; ++first_) {
    PutAway(cells_.front());
    cells_.erase(cells_.begin());
  }
  if (cells_.empty()) first_ = first;
  while (first_ > first) {
    cells_.insert(cells_.begin(), Ref<ListCell>());
    cells_.front() = Ask(--first_);
  }
  while (behindLast() < end) {
    cells_.emplace_back();
    cells_.back() = Ask(behindLast() - 1);
  }
}

// A repeating row stays in its first round: the cells keep their place in the view, and get smaller numbers.
void RecyclingList::TurnBack() {
  int rounds = int(std::floor(ScrollPosition() / row_.Length()));
  if (rounds == 0) return;
  first_ -= rounds * Count();
  container_->setAnchoredPosition(ContainerAt(ScrollPosition() - rounds * row_.Length()));
  for (size_t i = 0; i < cells_.size(); ++i)
    if (cells_[i]) Place(*cells_[i], first_ + int(i));
}

Ref<ListCell> RecyclingList::Ask(int cellIndex) {
  asked_ = cellIndex;
  int entry = row_.Entry(cellIndex);
  auto cell = source ? source->GetCellView(*this, entry, cellIndex) : Ref<ListCell>();
  bool isTaken = !cell;
  for (auto& taken : std::exchange(taken_, {})) {
    if (taken == cell)
      isTaken = true;
    else
      PutAway(taken);
  }
  if (!isTaken) throw std::logic_error(fmt::format("{}: cell {} isn't from TakeCell", object()->path(), entry));
  return cell;
}

Ref<ListCell> RecyclingList::Take(Ref<ListCell> cellTemplate) {
  auto spare = std::find_if(spares_.begin(), spares_.end(),
                            [&](auto& cell) { return cell && cell->cellTemplate == cellTemplate; });
  Ref<ListCell> cell;
  if (spare != spares_.end()) {
    cell = *spare;
    spares_.erase(spare);
  } else {
    cell = cellTemplate->object()->clone(spareCells_)->get<ListCell>();
    cell->cellTemplate = cellTemplate;
    cell->object()->setActive(true);
  }
  taken_.push_back(cell);
  Place(*cell, asked_);
  cell->object()->setParent(container_);  // and becomes active
  cell->object()->setSiblingIndex(asked_ == first_ ? 1 : int(container_->children().size()) - 2);
  return cell;
}

void RecyclingList::Place(ListCell& cell, int cellIndex) const {
  cell.cellIndex = cellIndex;
  cell.dataIndex = row_.Entry(cellIndex);
  double start = origin_ + row_.Start(cellIndex), size = row_.Size(cellIndex);
  Object& o = *cell.object();
  o.name = std::to_string(cell.dataIndex);
  if (isAcross_) {
    o.setAnchorMin({0, o.anchorMin().y});
    o.setAnchorMax({0, o.anchorMax().y});
    o.setSizeDelta({size, o.sizeDelta().y});
    o.setAnchoredPosition({start + o.pivot().x * size, 0});
  } else {
    o.setAnchorMin({o.anchorMin().x, 1});
    o.setAnchorMax({o.anchorMax().x, 1});
    o.setSizeDelta({o.sizeDelta().x, size});
    o.setAnchoredPosition({0, -start - (1 - o.pivot().y) * size});
  }
}

void RecyclingList::PutAway(Ref<ListCell> cell) {
  if (!cell) return;
  cell->object()->setParent(spareCells_);
  spares_.push_back(cell);
}

// All but one of each kind: that one is enough for the next cell that comes into the view.
void RecyclingList::DropSpares() {
  for (size_t i = 0; i < spares_.size();) {
    auto isSame = [&](auto& other) {
      return !spares_[i] || (other && other->cellTemplate == spares_[i]->cellTemplate);
    };
    if (std::none_of(spares_.begin(), spares_.begin() + long(i), isSame)) {
      ++i;
      continue;
    }
    if (spares_[i]) spares_[i]->object()->destroyNow();
    spares_.erase(spares_.begin() + long(i));
  }
}

COMPONENT(ListCell)
COMPONENT(RecyclingList)
