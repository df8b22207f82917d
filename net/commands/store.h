#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The store and the special stores. What is bought is handed on as rewards; the caller applies them.
class Store : public ICommand {
 public:
  using Rewards = Reply<std::vector<RecentProvide>>;

  // --- For the game's own currencies.
  static Handle buyRecommendItem(Rewards callback, int16_t code);
  static Handle buyCardPack(Rewards callback, int16_t code);
  static Handle buyHeadphone(Rewards callback, int16_t code);
  static Handle buyRhythmPoint(Rewards callback, int16_t code);
  static Handle buySpecialItem(Rewards callback, int16_t code);
  static Handle buyArtistPack(Rewards callback, int16_t code);
  static Handle buyMyStore(Rewards callback, int64_t code);  // the entry's objectID
  static Handle buyLobbyBgItem(Reply<> callback, int16_t code);
  static Handle buyInvenExpand(Reply<> callback);

  // --- As a gift for another player.
  static Handle buyCardPack(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description);
  static Handle buyHeadphone(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description);
  static Handle buyRhythmPoint(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description);

  // --- For money. Begin gives the purchase's number, none after a failure; then the platform's store takes the
  // payment; Check hands its receipt over and grants the goods. All pairs have the same form.
  using Begun = Reply<std::optional<int64_t>>;
  using Checked = Reply<std::optional<RecentProvideWithEvents>>;
  static Handle buyDiamondBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel);
  static Handle buyRecommendItemBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel);
  static Handle buyLobbyBgItemBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel);
  static Handle buyArtistPackBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel);
  static Handle buyPopupStoreBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel);
  static Handle buyDiamondCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel);
  static Handle buyRecommendItemCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel);
  static Handle buyLobbyBgItemCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel);
  static Handle buyArtistPackCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel);
  static Handle buyPopupStoreCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel);

  // --- What the player has and may buy.
  static Handle getBuyCount(Reply<std::vector<BuyCount>> callback);
  static Handle getLimitedBuyCount(Reply<> callback);  // the counts come as a push
  static Handle getConsumableItemCount(Reply<std::vector<ConsumableItemCount>> callback);
  static Handle getMembership(Reply<std::vector<MembershipReward>> callback);
  static Handle getPurchaseEvent(Reply<std::vector<PurchaseEventStatus>> callback);
  // The listener gets each offer with its index, before the callback.
  static Handle isAvailablePopupStore(Reply<std::vector<AvailablePopupStore>> callback,
                                      std::vector<int16_t> popupStoreCodeList,
                                      Delegate<void(int32_t, AvailablePopupStore)> availableListener);
  static Handle checkDuplicateItem(Reply<std::optional<DuplicateItemCheck>> callback, int16_t storeType,
                                   int32_t storeCode);

  // --- Rewards to choose from.
  static Handle getStoreCardPackPoint(Reply<std::vector<PointRewardInfo>> callback, bool loginState);
  static Handle getPointReward(Rewards callback, int16_t code, std::optional<int32_t> cardCode);
  static Handle getSelectCardItem(Rewards callback, int64_t storeCode, int32_t cardCode);
  static Handle getSelectArtistCardItem(Rewards callback, int64_t storeCode, int32_t groupCode);

  // --- The personal store, and artist packs.
  static Handle getMyStoreInfo(Reply<std::optional<MyStoreInfo>> callback);
  static Handle resetMyStoreList(Reply<std::optional<MyStoreInfo>> callback, int32_t resetCount);
  static Handle getMyArtistPack(Reply<std::vector<ArtistPackContext>> callback);
  static Handle equipArtistPack(Reply<> callback, int16_t code, bool isEquip);

 private:
  static Handle check(std::string method, Checked callback, int64_t purchaseObjectID, std::string receipt,
                      Channel channel);
};
