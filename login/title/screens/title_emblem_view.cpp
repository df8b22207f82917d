#include "login/title/screens/title_emblem_view.h"

#include "app/overlays/loading_indicator.h"
#include "content/managed.h"
#include "content/preload.h"

COMPONENT(TitleEmblemCellView)
COMPONENT(TitleEmblemView)

void TitleEmblemCellView::SetData(const Shared<DownloadPath>& emblem) {
  WWWManaged::SetCdnTexture(image, emblem);
  image->object()->setLocalScale({0.7, 0.7, 1});
}

void TitleEmblemCellView::whenDestroyed() {
  if (image) image->texture = nullptr;
  Super::whenDestroyed();
}

void TitleEmblemView::whenCreated() {
  Super::whenCreated();
  scroller->source = this;
}

void TitleEmblemView::SetEmblem(const AssetControl::DownloadPaths& paths) {
  if (paths.empty()) return;
  dataList_ = paths;
  scroller->Hide();
  LoadingIndicator::Active();
  AssetControl::PreloadTexture(dataList_, [self = Ref(this)] {
    LoadingIndicator::Complete();
    if (!self) return;
    self->scroller->Show();
    self->scroller->Reload();
    self->Hide();
    self->waitTime_ = 0;
    self->isSetup_ = true;
    self->posX_ = self->scroller->ScrollPosition();
  });
}

// The list needs a frame to place its cells.
void TitleEmblemView::eachFrame() {
  Super::eachFrame();
  if (isSetup_ && waitTime_ >= 1) {
    if (!IsShown()) Show();
    scroller->SetScrollPosition(scroller->ScrollPosition() + posX_);
    posX_ = scrollX;
  }
  ++waitTime_;
}

Ref<ListCell> TitleEmblemView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto cell = list.TakeCell(cellViewPrefab);
  cell->SetData(dataList_.at(size_t(dataIndex)));
  return cell;
}
