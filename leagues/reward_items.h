#pragma once
#include "content/types.h"
#include "ui/sprites.h"
#include "ui/view.h"

// One row in a table of a league's rewards: a rank, or a range of ranks, and what it gives.
class RewardItems : public View, public IWaitable {
 public:
  struct Params {
    int32_t rankGradeMin = 0, rankGradeMax = 0;  // places; the lower bound is left out. 1 to 3 alone have a badge
    int32_t rankRangeMin = 0, rankRangeMax = 0;  // percent of all players, where there are no places
    int32_t itemCount = 0;
    std::vector<Shared<DownloadPath>> rewardIconPath;
    std::vector<int32_t> rewardValue;  // below 1: only the icon
  };
  using View::Refresh;
  void Refresh(const Params&);
  bool IsDone() const override;  // all icons have come

  Ref<Object> rankTop, rankOther;
  Ref<SpritesComponent> rankSprites, lightSprites;
  Ref<Image> rankImage, lightImage;
  Ref<Label> rankNumber, rankText;  // on the badge, or without one
  std::vector<Ref<Object>> rewardItem;
  std::vector<Ref<RawImage>> rewardIcons;
  std::vector<Ref<Label>> rewardValues;
  int32_t rewardItemWidth = 0;
  FIELDS(RewardItems, View, rankTop, rankOther, rankSprites, lightSprites, rankImage, lightImage, rankNumber, rankText,
         rewardItem, rewardIcons, rewardValues, rewardItemWidth)

 private:
  int32_t itemCount_ = 0, itemDoneCount_ = -1;
  void ShowItem(size_t index, const Shared<DownloadPath>&, int32_t value);
};
