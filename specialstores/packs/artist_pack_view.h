#pragma once
#include "specialstores/packs/artist_pack_item.h"
#include "ui/list/recycling_list.h"
#include "ui/list/scroll_flight.h"

class ArtistPackView;

// Two packs beside each other.
class ArtistPackStoreCellView : public ListCell {
 public:
  Ref<ArtistPackView> view;
  void RefreshCellView() override;

  std::vector<Ref<ArtistPackItem>> itemList;
  FIELDS(ArtistPackStoreCellView, ListCell, itemList)
};

// The store's list of artist packs: all, those that the player owns or doesn't, or those of one group.
class ArtistPackView : public View, public ListSource {
 public:
  enum class SORT_EVENT : int32_t { Every, Have, None };
  using Params = std::vector<Shared<ArtistPackItemParams>>;

  void SetArtistPackStore(Params);  // Refresh shows them
  void Refresh() override;          // from the start of the list
  void RefreshActiveCellViews();    // the same packs, changed
  void SortHaveItem(SORT_EVENT);
  int32_t selectGroupCode = -1;  // -1: of all groups

  Shared<ArtistPackItemParams> ShownAt(int32_t index) const;  // null: there are fewer
  int GetNumberOfCells(RecyclingList&) override { return int(shown_.size() + 1) / 2; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<ScrollFlight> flight;
  Ref<ArtistPackStoreCellView> cellTemplate;
  double space = 204;  // of each row
  Ref<Label> artistName, emptyText;
  Ref<Object> empty;

  void whenCreated() override;
  FIELDS(ArtistPackView, View, list, flight, cellTemplate, space, artistName, emptyText, empty)

 private:
  Params paramList_;
  std::vector<size_t> shown_;  // places in paramList_
  SORT_EVENT sortEvent_ = SORT_EVENT::Every;
  bool IsShown(const ArtistPackItemParams&) const;
};
