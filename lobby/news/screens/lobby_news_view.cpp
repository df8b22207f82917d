#include "lobby/news/screens/lobby_news_view.h"

#include "app/popups/popup.h"
#include "content/managed.h"

COMPONENT(LobbyNewsCellView)
COMPONENT(LobbyNewsEventCellView)
COMPONENT(LobbyNewsView)

void LobbyNewsCellView::SetItem(const Shared<DownloadPath>& path, Tapped tapped) {
  tapped_ = std::move(tapped);
  WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
}
void LobbyNewsCellView::OnPage() {
  if (tapped_) tapped_(object());
}

void LobbyNewsEventCellView::SetItem(const Param& p) { SetItem(p.productPath, p.callback); }

void LobbyNewsView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
  scroller->snapped = {this, &LobbyNewsView::OnSnapped};
}

void LobbyNewsView::SetNews(const std::vector<Shared<DownloadPath>>& pictures, double refreshTime) {
  dataList_ = pictures;
  pageIndex_ = 0;
  scroller->setEnabled(!pictures.empty());
  scroller->DiscardCells();  // a page may need the other kind of cell now
  scroller->Reload();
  SetupDots(pictures.size());
  scroller->GetScrollView()->horizontal = pictures.size() > 1;
  refreshTime_ = refreshTime;
  newTime_ = Time::now() + refreshTime;
}

// Nothing turns under a popup or a finger.
void LobbyNewsView::eachFrame() {
  if (dataList_.empty() || Popup::OpenCount() > 0) return;
  if (scroller->IsPressed()) newTime_ = Time::now() + refreshTime_;
  if (Time::now() < newTime_) return;
  newTime_ = Time::now() + refreshTime_;
  JumpToDataIndex(pageIndex_ + 1);
}

void LobbyNewsView::JumpToDataIndex(int index) {
  int count = int(dataList_.size());
  if (count == 0) return;
  if (index < 0) index = count - 1;
  if (index >= count) index = 0;
  auto& settings = scroller->pageSettings;
  scroller->JumpTo(index, settings, settings.time, [self = Ref<LobbyNewsView>(this), index] {
    if (!self) return;
    self->pageIndex_ = index;
    self->PaintDots();
  });
}

void LobbyNewsView::OnSnapped(RecyclingList&, int, int dataIndex) {
  if (dataIndex == pageIndex_) return;
  pageIndex_ = dataIndex;
  PaintDots();
  if (PageJumpComplete) PageJumpComplete(dataIndex);
}

Ref<ListCell> LobbyNewsView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto tapped = [self = Ref<LobbyNewsView>(this)](Ref<Object> cell) {
    if (self) self->DoEvent(EVENT::Item, cell);
  };
  if (dataIndex == bannerParam.newsIndex) {
    auto cell = list.TakeCell(eventCellViewTemplate);
    bannerParam.callback = tapped;
    cell->SetItem(bannerParam);
    return cell;
  }
  auto cell = list.TakeCell(cellViewTemplate);
  cell->SetItem(dataList_[size_t(dataIndex)], tapped);
  return cell;
}

void LobbyNewsView::SetupDots(size_t count) {
  pageIndicator.gameObject->setActive(count > 0);
  while (dots_.size() < count) {
    auto dot = dotTemplate->object()->clone(pageIndicator.gameObject);
    dot->name = std::to_string(dots_.size());
    dots_.push_back(dot->get<Image>());
  }
  for (size_t i = 0; i < dots_.size(); i++) dots_[i]->object()->setActive(i < count);
  dotTemplate->object()->setActive(false);
  PaintDots();
}

void LobbyNewsView::PaintDots() {
  for (size_t i = 0; i < dots_.size(); i++) {
    bool isOn = int(i) == pageIndex_;
    dots_[i]->sprite = dotSprites->GetSprite(isOn ? 1 : 0);
    dots_[i]->color = isOn ? dotOnColor : dotOffColor;
    dots_[i]->setNativeSize();
  }
}
