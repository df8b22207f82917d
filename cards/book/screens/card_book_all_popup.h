#pragma once
#include "app/popups/popup.h"
#include "cards/book/screens/card_grid.h"
#include "ui/list/recycling_list.h"

class CardBookAllPopup;

// All cards of one group. Those that the player lacks can be tapped.
class CardBookAllCellView : public ListCell {
 public:
  struct Param {
    std::string groupName, cardCount;
    CardGrid::Records cardParam;
  };
  void SetItem(Ref<CardBookAllPopup>);  // whose row it is
  void RefreshCellView() override;

  Ref<Label> groupName, count;
  Ref<Object> itemType;  // a card
  Vec2 startPosition{-400, -50}, cardInterval{100, -137};
  int32_t maxColumn = 9;
  FIELDS(CardBookAllCellView, ListCell, groupName, count, itemType, startPosition, cardInterval, maxColumn)

 private:
  Ref<CardBookAllPopup> list_;
  Param param_;
  CardGrid cards_;
};

// "Custom/Popup_CardBook_All": all cards that there are, group by group.
class CardBookAllPopup : public Popup, public ListSource {
 public:
  struct Params : PopupParams {
    std::vector<int32_t> cardCountByGroupList;
    std::function<void(int32_t row, CardBookAllCellView::Param&)> eventCallback;  // fills in what a row shows
    std::function<void(Ref<CardBookAllPopup>)> onClickEventHandler;               // a card that the player lacks
  };

  void OnBuild() override;
  void OnRefresh() override;
  void OnClickCard();
  int GetNumberOfCells(RecyclingList&) override;
  double GetCellViewSize(RecyclingList&, int row) override;
  Ref<ListCell> GetCellView(RecyclingList&, int row, int cellIndex) override;

  Ref<RecyclingList> groups;
  Ref<CardBookAllCellView> cellTemplate;
  int32_t maxColumn = 9;
  float defaultSpace = 198, cellIntervalY = 137;  // the height of a group, and what each further row of cards adds
  FIELDS(CardBookAllPopup, Popup, groups, cellTemplate, maxColumn, defaultSpace, cellIntervalY, OnClickCard)

 private:
  bool isJustBuilt_ = false;  // the refresh that ends the building finds fresh rows
};
