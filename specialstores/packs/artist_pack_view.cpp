#include "specialstores/packs/artist_pack_view.h"

#include "app/texts/locale.h"
#include "carddata/master/group_control.h"
#include "net/time_control.h"

COMPONENT(ArtistPackStoreCellView)
COMPONENT(ArtistPackView)

void ArtistPackStoreCellView::RefreshCellView() {
  for (size_t i = 0; i < itemList.size(); i++) {
    auto pack = view ? view->ShownAt(int32_t(size_t(dataIndex) * itemList.size() + i)) : nullptr;
    itemList[i]->object()->setActive(pack != nullptr);
    if (pack) itemList[i]->Refresh(pack, ArtistPackItem::TYPE::StorePopup);
  }
}

void ArtistPackView::whenCreated() {
  Super::whenCreated();
  list->source = this;
}

void ArtistPackView::SetArtistPackStore(Params packs) {
  constexpr int32_t nothingHere = 181413027;
  paramList_ = std::move(packs);
  emptyText->text = LocaleControl::GetString(nothingHere);
}

bool ArtistPackView::IsShown(const ArtistPackItemParams& pack) const {
  if (selectGroupCode != -1 && pack.group != selectGroupCode) return false;
  if (sortEvent_ == SORT_EVENT::Every) return pack.startAt <= TimeControl::CurrentTimeMs();
  return pack.purchased == (sortEvent_ == SORT_EVENT::Have);
}

void ArtistPackView::Refresh() {
  constexpr int32_t allArtists = 181417016;
  bool isOfAll = selectGroupCode == -1;
  std::ranges::stable_sort(paramList_, {},
                           [=](auto& pack) { return isOfAll ? pack->orderIndex : pack->groupOrderIndex; });
  shown_.clear();
  for (size_t i = 0; i < paramList_.size(); i++) {
    auto& pack = *paramList_[i];
    pack.isShow = IsShown(pack);
    if (pack.isShow) shown_.push_back(i);
  }
  auto group = isOfAll ? nullptr : GroupControl::Find(selectGroupCode);
  artistName->text = group ? group->Name() : LocaleControl::GetString(allArtists);
  empty->setActive(shown_.empty());
  flight->Stop();
  list->Reload();
}
void ArtistPackView::RefreshActiveCellViews() { list->RefreshVisible(); }
void ArtistPackView::SortHaveItem(SORT_EVENT sort) {
  sortEvent_ = sort;
  Refresh();
}

Shared<ArtistPackItemParams> ArtistPackView::ShownAt(int32_t index) const {
  return size_t(index) < shown_.size() ? paramList_[shown_[size_t(index)]] : nullptr;
}
Ref<ListCell> ArtistPackView::GetCellView(RecyclingList&, int, int) {
  auto row = list->TakeCell(cellTemplate);
  row->view = this;
  row->RefreshCellView();
  return row;
}
