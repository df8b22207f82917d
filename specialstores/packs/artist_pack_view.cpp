#include "specialstores/packs/artist_pack_view.h"

#include "app/texts/locale.h"
#include "carddata/master/group_control.h"
#include "net/time_control.h"

COMPONENT(ArtistPackView)

void ArtistPackView::SetArtistPackStore(Params packs) {
  constexpr int32_t nothingHere = 181413027;
  paramList_ = std::move(packs);
  for (auto& pack : paramList_)
    if (pack->startAt > TimeControl::CurrentTimeMs()) pack->renew = true;  // its sale is still to come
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
  Reload();
}
void ArtistPackView::SortHaveItem(SORT_EVENT sort) {
  sortEvent_ = sort;
  Refresh();
}
void ArtistPackView::Draw(const Ref<Object>& cell, int32_t index) {
  cell->get<ArtistPackItem>()->Refresh(paramList_[shown_[size_t(index)]], ArtistPackItem::TYPE::StorePopup);
}
