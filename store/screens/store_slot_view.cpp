#include "store/screens/store_slot_view.h"

#include "net/time_control.h"

COMPONENT(StoreMatrixCellView)
COMPONENT(StoreSlotView)

// --- A column

void StoreMatrixCellView::SetSlot(Ref<StoreSlotView> strip) {
  strip_ = std::move(strip);
  RefreshCellView();
}

Ref<StoreItem> StoreMatrixCellView::Make(Strip::Place place) const {
  auto& kinds = place == Strip::Whole ? listItem1x2 : listItem1x1;
  auto kind = std::ranges::find(kinds, strip_->Type(), &CellType::itemType);
  auto original = (kind == kinds.end() ? kinds.front() : *kind).storeItem->object();
  auto item = original->clone(places[place]);
  item->name = original->name;
  return item->get<StoreItem>();
}

void StoreMatrixCellView::RefreshCellView() {
  if (!strip_) return;
  double growth = object()->sizeDelta().x / strip_->space;
  for (auto place : {Strip::Whole, Strip::Upper, Strip::Lower}) {
    auto product = strip_->ProductAt(dataIndex, place);
    auto& view = views_[place];
    if (product && !view) view = Make(place);
    if (view) view->object()->setActive(product != nullptr);
    if (!product) continue;
    view->Refresh(product);
    if (view->rawImageBG)
      view->rawImageBG->object()->setLocalScale({growth, growth, 1});  // covers a wider product, too
  }
}

void StoreMatrixCellView::eachFrame() {
  using namespace std::chrono_literals;
  auto now = TimeControl::CurrentTime();
  bool isTime = now < lastTime_ || now - lastTime_ >= 100ms;  // the server's clock may have been set back
  if (!strip_ || !isTime) return;
  lastTime_ = now;
  for (auto& view : views_)
    if (view && view->object()->activeSelf() && view->GetParam()->code > 0)
      view->RefreshRemainingTime(strip_->TimeOf(view->GetParam()->code));
}

// --- The strip

void StoreSlotView::whenCreated() {
  Super::whenCreated();
  list->source = this;
}

void StoreSlotView::SetSlot(StorePopup::TYPE type, Params products, GetTime getTime, Click click) {
  type_ = type;
  products_ = std::move(products);
  getTime_ = std::move(getTime);
  std::erase(products_, nullptr);
  auto isWide = [](auto& product) { return product->sizeType != 2; };
  std::ranges::stable_partition(products_, isWide);
  strip_.wide = int32_t(std::ranges::count_if(products_, isWide));
  strip_.narrow = int32_t(products_.size()) - strip_.wide;
  for (size_t i = 0; i < products_.size(); i++) {
    products_[i]->index = int32_t(i);
    products_[i]->itemType = type;
    products_[i]->onClickListener = click;
  }
  flight->Stop();
  list->DiscardCells();  // they may be of another kind
  width_ = ColumnWidth();
  list->Reload();
}

// A single one takes half of the view.
double StoreSlotView::ColumnWidth() const {
  double room = list->VisibleSize() - list->padding.left - list->padding.right;
  return std::max(space, room / std::max(strip_.Columns(), 2));
}

// The screen may change, and a gauge may take some of the room.
void StoreSlotView::eachFrameLate() {
  Super::eachFrameLate();
  if (auto width = ColumnWidth(); width != std::exchange(width_, width)) list->Reload();
}

Shared<StoreItemParam> StoreSlotView::ProductAt(int32_t column, Strip::Place place) const {
  auto product = strip_.ProductAt(column, place);
  return product ? products_[size_t(*product)] : nullptr;
}

Ref<ListCell> StoreSlotView::GetCellView(RecyclingList&, int, int) {
  auto column = list->TakeCell(cellTemplate);
  column->SetSlot(this);
  return column;
}

void StoreSlotView::Refresh() { list->RefreshVisible(); }

void StoreSlotView::JumpToDataIndex(int32_t column, bool isAnimated) {
  if (column < 0) return;
  if (column < strip_.Columns() - 2)
    return list->JumpTo(column, list->snapSettings, isAnimated ? list->snapSettings.time : 0);
  list->SetScrollPosition(space * strip_.Columns() + list->padding.left + list->padding.right - list->VisibleSize());
}
