#pragma once
#include "app/popups/popup.h"
#include "specialstores/offers/popup_list_store_item.h"
#include "ui/list/recycling_list.h"

class PopupListStoreCellView : public ListCell {
 public:
  Ref<PopupListStoreItem> item;
  FIELDS(PopupListStoreCellView, ListCell, item)
};

// "Custom/Popup_PopupListStore": offers side by side, in the middle when they are few.
class PopupListStorePopup : public Popup, public ListSource {
 public:
  using Cards = std::vector<Shared<PopupListStoreItem::Param>>;
  struct Params : PopupParams {
    Cards itemParam;
    bool todayCheckBoxActive = false;  // the player can close them for the rest of the day
    std::string todayCheckBoxLabel;
    std::function<void()> closeToggle;     // he does
    std::function<void()> updateCallback;  // each frame in which they are seen
  };

  void SetCards(Cards);
  void OnToday();

  int GetNumberOfCells(RecyclingList&) override { return int(cards_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return space; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  void OnBuild() override;
  void Show() override;
  void Hide() override;
  void eachFrame() override;

  Ref<RecyclingList> list;
  Ref<PopupListStoreCellView> cellTemplate;
  double space = 316;
  Ref<Object> todayCheckBox;
  Ref<Label> todayLabel;
  FIELDS(PopupListStorePopup, Popup, list, cellTemplate, space, todayCheckBox, todayLabel, OnToday)

 private:
  Cards cards_;
  bool isHidden_ = false;
};
