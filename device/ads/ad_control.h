#pragma once
#include "app/records/reward.h"
#include "data/records/advertising.h"
#include "device/ads/rewarded_ads.h"
#include "foundation/types.h"
#include "net/records.h"

// Where the player can watch a rewarded video or see offers, and when again. The game server decides it and gives the
// rewards.
class ADControl {
 public:
  static void Open();
  static void Close();
  static void GetAdminInfo(std::function<void(int32_t result)>);  // reads the server's table
  static void SetData(const std::vector<ADInfo>&);
  static ADInfo* GetData(ADType);  // null: the server doesn't know the place

  static bool IsOn(ADType);               // it is offered at all
  static bool IsEnabled(ADType);          // ... and now
  static DateTime RemainingTime(ADType);  // when again; the earliest date when now
  static int32_t GetCoolTimeHour(ADType);
  static bool IsFreeNormalCardPack();
  static bool IsFreePremiumCardPack();
  static bool IsFreeCardPacks() { return IsFreeNormalCardPack() || IsFreePremiumCardPack(); }

  // What screens with a countdown know of their place, up to PremiumCardPack. They may replace all of it.
  static constexpr size_t AD_MAX = 8;
  static inline std::array<bool, AD_MAX> IsAdEnable{};

  static void ShowRewardVideo(ADType, RewardedAdsScript::OnOutcome);
  static bool CheckShowingAd();  // whether the player was away for an advertisement; true once for each
  static void ProvideAdminReward(ADType, std::function<void(int32_t result, std::vector<RecentProvide>)>);

  // --- Offerwalls.
  static void CreateOfferwallPlacement();
  static void SetPlacement();
  static void RequestOfferwall(std::function<void(bool)>);
  static void ShowOfferwall(std::function<void(bool)>);
  static void RequestOfferwallRegional(std::function<void(bool)>);
  static void ShowOfferwallRegional(std::function<void(bool)>);
  static void InitOfferwallByRegion();
  static void SetUserId();
};
