#pragma once
#include "app/records/reward.h"
#include "ui/view.h"

// Sounds or videos of live themes in the reward popup, one a line.
class LiveThemeRewardView : public View {
 public:
  // `spriteIndex`: 0 for sounds, 1 for videos.
  void SetData(int32_t spriteIndex, int32_t count, std::function<RewardLiveThemeItem(int32_t index)> getParam);

  Ref<Label> names;
  FIELDS(LiveThemeRewardView, View, names)
};
