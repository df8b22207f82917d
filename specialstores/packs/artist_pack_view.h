#pragma once
#include "specialstores/packs/artist_pack_item.h"
#include "specialstores/pair_list_view.h"

// The store's list of artist packs: all, those that the player owns or doesn't, or those of one group.
class ArtistPackView : public PairListView {
 public:
  enum class SORT_EVENT : int32_t { Every, Have, None };
  using Params = std::vector<Shared<ArtistPackItemParams>>;

  void SetArtistPackStore(Params);  // Refresh shows them
  void Refresh() override;          // from the start of the list
  void SortHaveItem(SORT_EVENT);
  int32_t selectGroupCode = -1;  // -1: of all groups

  int32_t Count() const override { return int32_t(shown_.size()); }
  void Draw(const Ref<Object>& cell, int32_t index) override;

  Ref<Label> artistName, emptyText;
  Ref<Object> empty;
  FIELDS(ArtistPackView, PairListView, artistName, emptyText, empty)

 private:
  Params paramList_;
  std::vector<size_t> shown_;  // places in paramList_
  SORT_EVENT sortEvent_ = SORT_EVENT::Every;
  bool IsShown(const ArtistPackItemParams&) const;
};
