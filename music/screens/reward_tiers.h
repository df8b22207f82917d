#pragma once
#include "content/types.h"
#include "ui/list/recycling_list.h"
#include "ui/view.h"

// What the records of a month or a season give: a row for each step, with up to five rewards.
struct RewardTier {
  std::string title;
  bool isSelected = false;  // where the player stands
  struct Item {
    Shared<DownloadPath> icon;
    std::string quantity;
  };
  std::vector<Item> items;
};

class RewardTierCell : public ListCell {
 public:
  Ref<Label> title;
  Ref<Object> selected;
  struct Slot {
    Ref<Object> base;
    Ref<RawImage> icon;
    Ref<Label> quantity;
    GROUP_FIELDS(Slot, base, icon, quantity)
  };
  std::vector<Slot> slots;

  void SetItem(const RewardTier&);
  FIELDS(RewardTierCell, ListCell, title, selected, slots)
};

class RewardTierList : public View, public ListSource {
 public:
  Ref<RecyclingList> scroller;
  Ref<RewardTierCell> cell;

  void SetTiers(std::vector<RewardTier>);

  int GetNumberOfCells(RecyclingList&) override { return int(tiers_.size()); }
  double GetCellViewSize(RecyclingList&, int) override { return cell->object()->rect().height; }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;
  void whenCreated() override;
  FIELDS(RewardTierList, View, scroller, cell)

 private:
  std::vector<RewardTier> tiers_;
};
