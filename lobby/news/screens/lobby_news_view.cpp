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

void LobbyNewsView::SetNews(const std::vector<Shared<DownloadPath>>& pictures, double refreshTime) {
  dataList_ = pictures;
  SetPages(pictures.size(), refreshTime);
}
bool LobbyNewsView::IsHeld() const { return Popup::OpenCount() > 0; }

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
