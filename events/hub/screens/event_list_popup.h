#pragma once
#include "app/popups/popup.h"
#include "events/missions/event_item.h"
#include "ui/list/recycling_list.h"

// An event in the list.
class MissionEventCellView : public ListCell {
 public:
  Ref<MissionEventItem> item;
  FIELDS(MissionEventCellView, ListCell, item)
};

// "Custom/Popup_MissionEvent": the events side by side. A few stand in the middle, many fly under the finger.
class MissionEventPopup : public Popup, public ListSource {
 public:
  struct Params : PopupParams {
    std::function<std::vector<MissionEventItem::Param>()> callbackGetParams;  // none: the popup closes
  };

  void OnBuild() override;
  void OnRefresh() override;

  int GetNumberOfCells(RecyclingList&) override { return int(itemParams_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> slotView;
  Ref<MissionEventCellView> cellViewPrefab;
  double space = 0;  // of one event
  FIELDS(MissionEventPopup, Popup, slotView, cellViewPrefab, space)

 private:
  std::vector<MissionEventItem::Param> itemParams_;
  std::optional<RecyclingList::Padding> usualPadding_;
  void ScrollViewPosCorrect();
};
