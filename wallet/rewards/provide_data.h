#pragma once
#include "app/records/reward.h"
#include "data/records/account.h"
#include "net/records.h"

// One reward as the server granted it. Lists of them (ProvideList) go from a reply through ProvideControl to the
// player.
class ProvideData {
 public:
  explicit ProvideData(Shared<RecentProvide> account) : Account(std::move(account)) {}
  const Shared<RecentProvide> Account;  // never null

  const std::string& Tag() const { return Account->tag; }  // the grant that it belongs to
  PaymentCategory PaymentCat() const { return Account->item.value_or(PaymentCategory::NONE); }
  int32_t Quantity() const { return Account->quantity; }
  const Json& Context() const { return Account->context; }
  int32_t ProvidableItemCode() const { return Account->providableItemCode; }

  // The context, as the category has it. Empty without one, and when it holds something else, which is logged.
  std::vector<Card> ToCard() const;
  std::vector<ConsumableItemCount> ToConsumableItem() const;
  std::vector<ProfileContext> ToProfile() const;
  std::vector<LiveThemeCardContext> ToLiveThemeCard() const;
  std::vector<SoundContext> ToSound() const;
  std::vector<VideoContext> ToVideo() const;
  std::vector<MyLobbyBgContext> ToMyLobbyBg() const;
  std::vector<PointRewardSelectContext> ToPointRewardSelect() const;
  std::vector<ArtistPackContext> ToAritstPack() const;

  std::string ToString() const;  // as JSON, for logs
};
