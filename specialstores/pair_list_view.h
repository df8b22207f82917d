#pragma once
#include "ui/list/recycling_list.h"
#include "ui/list/scroll_flight.h"
#include "ui/view.h"

class PairListView;

class PairRow : public ListCell {
 public:
  Ref<PairListView> view;
  void RefreshCellView() override;

  std::vector<Ref<Object>> items;
  FIELDS(PairRow, ListCell, items)
};

// A list with two wide cells beside each other.
class PairListView : public View, public ListSource {
 public:
  virtual int32_t Count() const = 0;  // of cells
  virtual void Draw(const Ref<Object>& cell, int32_t index) = 0;
  void Reload();       // from its start
  void RedrawCells();  // the same ones, changed

  int GetNumberOfCells(RecyclingList&) override { return (Count() + 1) / 2; }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<ScrollFlight> flight;
  Ref<PairRow> cellTemplate;
  double space = 204;  // of each row
  FIELDS(PairListView, View, list, flight, cellTemplate, space)
};
