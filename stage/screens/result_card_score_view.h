#pragma once
#include "carddata/widgets/card_view.h"
#include "ui/list/recycling_list.h"

// What each card has brought to the score, the best first. The rows count up while the list is refreshed.

class ResultCardScoreItem : public ListCell {
 public:
  struct StaticParams {
    bool isLeader = false;
    std::string artistName, themeName;
    CardSmallViewParams cardParams;
  };
  struct Params {  // what changes while it counts
    int32_t score = 0;
    float rate = 0;  // of the best card's score
    std::optional<Color> color;
    void Dispose() { *this = {}; }
  };
  using OnEventListener = std::function<const Params&(ResultCardScoreItem&, int32_t dataIndex)>;

  void SetItem(OnEventListener, const StaticParams&);
  void RefreshCellView() override;  // asks the listener again
  void Refresh(const Params&);
  Params& GetParam();  // the cell's own record, cleared

  Ref<Object> objLeaderIcon;
  Ref<CardSmallView> card;
  Ref<Label> textArtistName, textThemeName, textScore;
  Ref<Image> imageGaugeBar;
  FIELDS(ResultCardScoreItem, ListCell, objLeaderIcon, card, textArtistName, textThemeName, textScore, imageGaugeBar)

 private:
  Params paramBuffer_;
  OnEventListener onEventListener_;
};

class ResultCardScoreView : public View, public ListSource {
 public:
  void SetData(std::vector<ResultCardScoreItem::StaticParams>, ResultCardScoreItem::OnEventListener);
  void Refresh() override;  // the cells in view

  int GetNumberOfCells(RecyclingList&) override { return int(staticParamsList_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return itemHeight; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<RecyclingList> list;
  Ref<ResultCardScoreItem> itemTemplate;
  float itemHeight = 0;
  FIELDS(ResultCardScoreView, View, list, itemTemplate, itemHeight)

 private:
  std::vector<ResultCardScoreItem::StaticParams> staticParamsList_;
  ResultCardScoreItem::OnEventListener onEventListener_;
};
