#pragma once
#include "app/records/reward.h"
#include "net/records.h"

// The card that the first clear of a song offers. The player can have it drawn anew some times before taking it.
class CardRefreshControl {
 public:
  explicit CardRefreshControl(int32_t refreshMaxCount);

  void Reset();  // there is no card
  void SetFirstClearReward(const FirstClearReward&, int64_t cardObjectID);
  bool HasFirstClearReward() const;
  Task ProcessCardRefresh(ProvideParam);  // shows it; ends when the player has taken it

 private:
  std::optional<FirstClearReward> firstClearReward_;
};
