#pragma once
#include "specialstores/reward_views.h"
#include "ui/list/recycling_list.h"
#include "ui/list/scroll_flight.h"

class MyLobbyBgStoreSlotView;

// Two backgrounds beside each other.
class MyLobbyBgStoreCellView : public ListCell {
 public:
  Ref<MyLobbyBgStoreSlotView> view;
  void RefreshCellView() override;

  std::vector<Ref<MyLobbyBgStroreItem>> items;
  FIELDS(MyLobbyBgStoreCellView, ListCell, items)
};

// The list of backgrounds, in their own store and in the large one.
class MyLobbyBgStoreSlotView : public View, public ListSource {
 public:
  using GetParam = std::function<MyLobbyBgStroreItem::Param(int32_t index)>;
  void SetSlot(int32_t maxCount, GetParam, std::function<void(int32_t index)> touched);  // from its start
  void Refresh() override { list->RefreshVisible(); }                                    // the same ones, changed

  int GetNumberOfCells(RecyclingList&) override { return (maxCount_ + 1) / 2; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<ScrollFlight> flight;
  Ref<MyLobbyBgStoreCellView> cellTemplate;
  double space = 214;  // of each row
  FIELDS(MyLobbyBgStoreSlotView, View, list, flight, cellTemplate, space)

 private:
  friend MyLobbyBgStoreCellView;
  int32_t maxCount_ = 0;
  GetParam getParam_;
  std::function<void(int32_t)> touched_;
};
