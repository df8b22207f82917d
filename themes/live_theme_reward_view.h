#pragma once
#include "app/records/reward.h"
#include "ui/list/recycling_list.h"
#include "ui/sprites.h"
#include "ui/view.h"

class LiveThemeRewardView;

class LiveThemeRewardItem : public ListCell {
 public:
  void RefreshCellView() override;

  Ref<LiveThemeRewardView> owner;
  Ref<Label> artistName, itemName;
  FIELDS(LiveThemeRewardItem, ListCell, owner, artistName, itemName)
};

// Sounds or videos of live themes in the reward popup, one a line.
class LiveThemeRewardView : public View, public ListSource {
 public:
  using GetParam = std::function<RewardLiveThemeItem(int32_t index)>;
  void SetData(int32_t spriteIndex, int32_t count, GetParam);  // `spriteIndex`: 0 for sounds, 1 for videos
  RewardLiveThemeItem Item(int32_t index) const { return getParam_(index); }

  int GetNumberOfCells(RecyclingList&) override { return maxCount_; }
  double GetCellViewSize(RecyclingList&, int) override { return double(space); }
  Ref<ListCell> GetCellView(RecyclingList&, int dataIndex, int cellIndex) override;

  Ref<Image> icon;
  Ref<SpritesComponent> iconSprites;
  Ref<RecyclingList> scroller;
  Ref<LiveThemeRewardItem> itemPrefab;
  float space = 56;  // from one line to the next
  FIELDS(LiveThemeRewardView, View, icon, iconSprites, scroller, itemPrefab, space)

 private:
  int32_t maxCount_ = 0;
  GetParam getParam_;
};
