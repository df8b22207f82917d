#pragma once
#include "foundation/types.h"
#include "store/rules/strip.h"
#include "store/store_item.h"
#include "ui/list/recycling_list.h"
#include "ui/list/scroll_flight.h"

class StoreSlotView;

// A column of the strip.
class StoreMatrixCellView : public ListCell {
 public:
  void SetSlot(Ref<StoreSlotView>);
  void RefreshCellView() override;

  struct CellType {  // what a kind of list shows its products by
    StorePopup::TYPE itemType = StorePopup::TYPE::None;
    Ref<StoreItem> storeItem;
    GROUP_FIELDS(CellType, itemType, storeItem)
  };
  std::vector<CellType> listItem1x1, listItem1x2;  // narrow and wide templates; the first is for all other kinds
  std::vector<Ref<Object>> places;                 // by Strip::Place

  void eachFrame() override;
  FIELDS(StoreMatrixCellView, ListCell, listItem1x1, listItem1x2, places)

 private:
  Ref<StoreSlotView> strip_;
  std::array<Ref<StoreItem>, 3> views_;  // by Strip::Place; made when they are needed first
  DateTime lastTime_;

  Ref<StoreItem> Make(Strip::Place) const;
};

// The products of one of the store's pages. It scrolls sideways.
class StoreSlotView : public View, public ListSource {
 public:
  using Params = std::vector<Shared<StoreItemParam>>;
  using GetTime = std::function<std::string(int16_t code)>;  // what is left of the product's sale
  using Click = std::function<void(int32_t event, const Shared<StoreItemParam>&)>;  // a StoreItem::TOUCH

  void SetSlot(StorePopup::TYPE, Params, GetTime, Click);  // from its start
  void Refresh() override;                                 // the same products, changed
  void JumpToDataIndex(int32_t column, bool isAnimated);

  // --- Of its columns.
  StorePopup::TYPE Type() const { return type_; }
  Shared<StoreItemParam> ProductAt(int32_t column, Strip::Place) const;  // null: it stays empty
  std::string TimeOf(int16_t code) const { return getTime_ ? getTime_(code) : ""; }

  int GetNumberOfCells(RecyclingList&) override { return strip_.Columns(); }
  double GetCellViewSize(RecyclingList&, int) override { return width_; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<StoreMatrixCellView> cellTemplate;
  Ref<ScrollFlight> flight;
  double space = 306;  // of each column; a few of them share the view

  void whenCreated() override;
  void eachFrameLate() override;
  FIELDS(StoreSlotView, View, list, flight, cellTemplate, space)

 private:
  StorePopup::TYPE type_ = StorePopup::TYPE::None;
  Params products_;
  Strip strip_;
  GetTime getTime_;
  double width_ = 0;  // of each column, now

  double ColumnWidth() const;
};
