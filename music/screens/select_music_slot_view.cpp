#include "music/screens/select_music_slot_view.h"

COMPONENT(SelectMusicSlotCellView)
COMPONENT(SelectMusicSlotView)

void SelectMusicSlotCellView::SetSlot(OnEventListener listener, std::function<void(int32_t)> touched,
                                      std::function<void(int32_t)> changesMusic) {
  listener_ = std::move(listener);
  touched_ = std::move(touched);
  changesMusic_ = std::move(changesMusic);
  RefreshCellView();
}

void SelectMusicSlotCellView::RefreshCellView() {
  if (!listener_ || !listener_(dataIndex, param_)) return;
  folding->object()->setActive(param_.type == TYPE::Header);
  item->object()->setActive(param_.type == TYPE::Music);
  itemStar->object()->setActive(param_.type == TYPE::MusicStar);
  if (param_.type == TYPE::Header) folding->Refresh(param_.headerParams);
  if (param_.type == TYPE::Music) item->Refresh(param_.itemParams);
  if (param_.type == TYPE::MusicStar) itemStar->Refresh(param_.itemStarParams);
}

void SelectMusicSlotCellView::OnTouch() {
  auto touched = touched_;  // the list may be built anew in it
  if (touched) touched(dataIndex);
}
void SelectMusicSlotCellView::OnChangeMusic() {
  auto changes = changesMusic_;
  if (changes) changes(dataIndex);
}

// --- The list

void SelectMusicSlotView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
  cellViewPrefab->object()->setActive(false);
}

void SelectMusicSlotView::SetSlot(int32_t maxCount, SelectMusicSlotCellView::OnEventListener listener,
                                  EVENT eventClick) {
  maxCount_ = maxCount;
  listener_ = std::move(listener);
  eventClick_ = eventClick;
  scroller->Reload();
}
void SelectMusicSlotView::Refresh() { scroller->RefreshVisible(); }

Ref<ListCell> SelectMusicSlotView::GetCellView(RecyclingList& list, int, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  auto tell = [self = Ref<SelectMusicSlotView>(this)](EVENT event) -> std::function<void(int32_t)> {
    return [self, event](int32_t index) {
      if (self) self->DoEvent(event, int64_t(index));
    };
  };
  bool isLeague = eventClick_ == EVENT::StarLeague;
  cell->SetSlot(listener_, tell(eventClick_), isLeague ? tell(EVENT::ChangeMusic) : nullptr);
  return cell;
}

void SelectMusicSlotView::JumpToDataIndex(int32_t dataIndex, bool isTween) {
  if (dataIndex < 0) return;
  auto& settings = scroller->snapSettings;
  if (dataIndex < maxCount_ - 2)
    scroller->JumpTo(dataIndex, settings, isTween ? settings.time : 0);
  else
    scroller->SetScrollPosition(scroller->ContentSize());
}

// --- Inertia

void SelectMusicSlotView::InitScroll() {
  thrown_.reset();
  scroller->GetScrollView()->slowing = minRate;
}

void SelectMusicSlotView::eachFrame() {
  auto scroll = scroller->GetScrollView();
  if (scroll->isDragged()) thrown_ = 0;
  if (!thrown_) return;
  scroll->slowing = 1 - *thrown_ * speed;
  *thrown_ += Time::delta();
  if (scroll->slowing <= minRate || *thrown_ > maxTime) InitScroll();
}

// --- A new order

std::vector<Ref<SelectMusicSlotCellView>> SelectMusicSlotView::VisibleCells() const {
  return scroller->object()->find("Container")->allInChildren<SelectMusicSlotCellView>();
}

Task SelectMusicSlotView::PlayAppearance() {
  constexpr double between = 0.04;
  EndAppearance();
  auto cells = VisibleCells();
  for (auto& cell : cells) cell->appear->object()->get<CanvasGroup>()->alpha = 0;
  for (auto& cell : cells) {
    if (cell) EngineExtension::ForcePlay(cell->appear, true);
    co_await seconds(between);
  }
  co_await until(
      [cells] { return std::ranges::none_of(cells, [](auto& cell) { return cell && cell->appear->isPlaying(); }); });
}

// Whatever was still to come in stands there at once.
void SelectMusicSlotView::EndAppearance() {
  for (auto& cell : VisibleCells()) {
    EngineExtension::ForceStop(cell->appear, false);
    cell->appear->object()->get<CanvasGroup>()->alpha = 1;
  }
}
