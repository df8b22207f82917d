#pragma once
#include "app/records/reward.h"
#include "carddata/card_get_popup.h"
#include "net/records.h"

// The card that the first clear of a song offers. The player can have it drawn anew some times before taking it.
class CardRefreshControl : public std::enable_shared_from_this<CardRefreshControl> {
 public:
  explicit CardRefreshControl(int32_t refreshMaxCount)
      : refreshMaxCount_(refreshMaxCount), remainRefreshCardCount_(refreshMaxCount) {}

  void Reset();  // there is no card
  void SetFirstClearReward(const FirstClearReward&, int64_t cardObjectID);
  bool HasFirstClearReward() const { return firstClearReward_.has_value(); }
  const std::optional<FirstClearReward>& FirstClearCard() const { return firstClearReward_; }
  int32_t RemainRefreshCardCount() const { return remainRefreshCardCount_; }

  void Refresh(std::function<void(bool isSucceed)>);  // the server draws another card
  Task ProcessCardRefresh(ProvideParam);              // shows the card; ends when the player has taken it

 private:
  int32_t refreshMaxCount_, remainRefreshCardCount_;
  std::optional<FirstClearReward> firstClearReward_;
  int64_t gotchaCardObjectID_ = 0;
  bool isRefreshed_ = false;  // since the card was shown

  Task Receive(bool isEquip);
};
