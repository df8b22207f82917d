#include "store/screens/store_news_view.h"

#include "content/managed.h"

COMPONENT(StoreNewsCellView)
COMPONENT(StoreNewsView)

void StoreNewsCellView::SetItem(const Shared<DownloadPath>& path, std::function<void()> touched) {
  touched_ = std::move(touched);
  WWWManaged::SetCdnTexture(image, path, nullptr, {}, false);
}

void StoreNewsView::SetNews(std::vector<Param> pages, double refreshTime) {
  paramList_ = std::move(pages);
  SetPages(paramList_.size(), refreshTime);
}

Ref<ListCell> StoreNewsView::GetCellView(RecyclingList& list, int dataIndex, int) {
  auto& page = paramList_[size_t(dataIndex)];
  auto cell = list.TakeCell(cellViewTemplate);
  cell->SetItem(page.dataList, [self = Ref<StoreNewsView>(this), code = page.code] {
    if (self && self->MoveStore) self->MoveStore(code);
  });
  return cell;
}
