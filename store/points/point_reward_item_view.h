#pragma once
#include "store/points/point_reward_control.h"
#include "ui/view.h"

class PointReward : public ManagedComponent {  // one gauge
 public:
  Ref<Label> timeText, currentPoint, maxPoint;
  Ref<Slider> bar;
  Ref<Graphic> fill;  // of the bar; takes the reward's colour
  FIELDS(PointReward, ManagedComponent, timeText, currentPoint, maxPoint, bar, fill)
};

// The gauges of the present menu's point rewards: one, or two smaller ones.
class PointRewardItemView : public View {
 public:
  enum class EVENT : int32_t {  // of the store's window
    TITLE_DETAIL,
    ITEM_DEC_FIRST,  // what the first reward is
    ITEM_DEC_SECOND,
    REFRESH,  // a reward has come or gone: the points must be fetched again
  };
  struct Gauge {
    std::string rewardDec;  // its name, in its colour
    Color gagueColor;
    std::string timeText;
    int32_t currentPoint = 0, maxPoint = 0;
  };
  struct Params {
    std::string title, rewardTitle;
    std::vector<Gauge> gauges;
  };
  Params paramBuffer;  // shown by the next Refresh
  void Refresh() override;

  void OnTitle() { Tell(EVENT::TITLE_DETAIL); }
  void OnFirst() { Tell(EVENT::ITEM_DEC_FIRST); }
  void OnSecond() { Tell(EVENT::ITEM_DEC_SECOND); }

  std::vector<Ref<PointReward>> slots;  // for a single one, then for two
  Ref<Label> title, rewardTitle, rewardDec;

  void eachFrame() override;
  FIELDS(PointRewardItemView, View, slots, title, rewardTitle, rewardDec, OnTitle, OnFirst, OnSecond)

 private:
  double checked_ = 0;                          // when the times were last looked at
  std::set<int16_t> refreshedFor_;              // rewards without time, of which the window has heard
  Ref<PointReward> SlotOf(size_t gauge) const;  // none: there is no room for it
  void Tell(EVENT) const;
};

// What it shows of the present menu.
PointRewardItemView::Params PointRewardGagueParamsSetting();
std::string PointRewardGagueTimeSetting(int32_t index);  // what is left of the reward's time; empty: nothing, or no end
