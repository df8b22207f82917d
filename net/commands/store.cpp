#include "net/commands/store.h"

#include "net/ports.h"

namespace {
constexpr const char* group = "Store";
}

// --- For the game's own currencies.

Handle Store::buyRecommendItem(Rewards callback, int16_t code) {
  return send(group, "buyRecommendItem", user(code, int32_t(NetPorts::FindLimitedCount(code))), callback,
              {.ignoreAsset = true});
}
Handle Store::buyCardPack(Rewards callback, int16_t code) {
  return send(group, "buyCardPack", user(code), callback, {.ignoreAsset = true});
}
Handle Store::buyHeadphone(Rewards callback, int16_t code) { return send(group, "buyHeadphone", user(code), callback); }
Handle Store::buyRhythmPoint(Rewards callback, int16_t code) {
  return send(group, "buyRhythmPoint", user(code), callback);
}
Handle Store::buySpecialItem(Rewards callback, int16_t code) {
  return send(group, "buySpecialItem", user(code), callback);
}
Handle Store::buyArtistPack(Rewards callback, int16_t code) {
  return send(group, "buyArtistPack", user(code), callback);
}
Handle Store::buyMyStore(Rewards callback, int64_t code) { return send(group, "buyMyStore", user(code), callback); }
Handle Store::buyLobbyBgItem(Reply<> callback, int16_t code) {
  return send(group, "buyLobbyBgItem", user(code), callback);
}
Handle Store::buyInvenExpand(Reply<> callback) {
  return send(group, "buyInvenExpand", user(), callback, {.ignoreAsset = true});
}

// --- As a gift for another player.

Handle Store::buyCardPack(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description) {
  return send(group, "buyCardPack", user(code, targetUserObjectID, description), callback);
}
Handle Store::buyHeadphone(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description) {
  return send(group, "buyHeadphone", user(code, targetUserObjectID, description), callback);
}
Handle Store::buyRhythmPoint(Reply<> callback, int16_t code, int64_t targetUserObjectID, std::string description) {
  return send(group, "buyRhythmPoint", user(code, targetUserObjectID, description), callback);
}

// --- For money.

Handle Store::buyDiamondBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel) {
  return send(group, "buyDiamondBegin", user(code, clientVersion, channel), callback);
}
Handle Store::buyRecommendItemBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel) {
  return send(group, "buyRecommendItemBegin", user(code, clientVersion, channel), callback);
}
Handle Store::buyLobbyBgItemBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel) {
  return send(group, "buyLobbyBgItemBegin", user(code, clientVersion, channel), callback);
}
Handle Store::buyArtistPackBegin(Begun callback, int16_t code, std::string clientVersion, Channel channel) {
  return send(group, "buyArtistPackBegin", user(code, clientVersion, channel), callback);
}
Handle Store::buyPopupStoreBegin(Begun callback, int16_t code, std::string, Channel channel) {  // doesn't send it
  return send(group, "buyPopupStoreBegin", user(code, channel), callback, {.ignoreAsset = true});
}

Handle Store::buyDiamondCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel) {
  return check("buyDiamondCheck", callback, purchaseObjectID, receipt, channel);
}
Handle Store::buyRecommendItemCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel) {
  return check("buyRecommendItemCheck", callback, purchaseObjectID, receipt, channel);
}
Handle Store::buyLobbyBgItemCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel) {
  return check("buyLobbyBgItemCheck", callback, purchaseObjectID, receipt, channel);
}
Handle Store::buyArtistPackCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel) {
  return check("buyArtistPackCheck", callback, purchaseObjectID, receipt, channel);
}
Handle Store::buyPopupStoreCheck(Checked callback, int64_t purchaseObjectID, std::string receipt, Channel channel) {
  return check("buyPopupStoreCheck", callback, purchaseObjectID, receipt, channel);
}
Handle Store::check(std::string method, Checked callback, int64_t purchaseObjectID, std::string receipt,
                    Channel channel) {
  return send(group, std::move(method), user(purchaseObjectID, receipt, channel), callback, {.ignoreAsset = true});
}

// --- What the player has and may buy.

Handle Store::getBuyCount(Reply<std::vector<BuyCount>> callback) {
  return send(group, "getBuyCount", user(), callback);
}
Handle Store::getLimitedBuyCount(Reply<> callback) { return send(group, "getLimitedBuyCount", params(), callback); }
Handle Store::getConsumableItemCount(Reply<std::vector<ConsumableItemCount>> callback) {
  return send(group, "getConsumableItemCount", user(), callback);
}
Handle Store::getMembership(Reply<std::vector<MembershipReward>> callback) {
  return send(group, "getMembership", user(), callback);
}
Handle Store::getPurchaseEvent(Reply<std::vector<PurchaseEventStatus>> callback) {
  return send(group, "getPurchaseEvent", user(), callback, {.ignoreAsset = true});
}

Handle Store::isAvailablePopupStore(Reply<std::vector<AvailablePopupStore>> callback,
                                    std::vector<int16_t> popupStoreCodeList,
                                    Delegate<void(int32_t, AvailablePopupStore)> availableListener) {
  auto onReply = [callback, availableListener](const Handle& reply) {
    auto offers = read<std::vector<AvailablePopupStore>>(reply);
    for (size_t i = 0; i < offers.size(); ++i) availableListener(int32_t(i), offers[i]);
    callback(reply, offers);
  };
  return request(group, "isAvailablePopupStore", user(popupStoreCodeList), onReply, {.ignoreAsset = true});
}

Handle Store::checkDuplicateItem(Reply<std::optional<DuplicateItemCheck>> callback, int16_t storeType,
                                 int32_t storeCode) {
  return send(group, "checkDuplicateItem", user(storeType, storeCode), callback, {.ignoreAsset = true});
}

// --- Rewards to choose from.

Handle Store::getStoreCardPackPoint(Reply<std::vector<PointRewardInfo>> callback, bool loginState) {
  return send(group, "getStoreCardPackPoint", user(loginState), callback, {.ignoreAsset = true});
}
Handle Store::getPointReward(Rewards callback, int16_t code, std::optional<int32_t> cardCode) {
  return send(group, "getPointReward", user(code, cardCode), callback, {.ignoreAsset = true});
}
Handle Store::getSelectCardItem(Rewards callback, int64_t storeCode, int32_t cardCode) {
  return send(group, "selectItem", user(storeCode, cardCode), callback);
}
Handle Store::getSelectArtistCardItem(Rewards callback, int64_t storeCode, int32_t groupCode) {
  return send(group, "selectItem", user(storeCode, groupCode), callback);
}

// --- The personal store, and artist packs.

Handle Store::getMyStoreInfo(Reply<std::optional<MyStoreInfo>> callback) {
  return send(group, "getMyStoreInfo", user(), callback);
}
Handle Store::resetMyStoreList(Reply<std::optional<MyStoreInfo>> callback, int32_t resetCount) {
  return send(group, "resetMyStoreList", user(resetCount), callback);
}
Handle Store::getMyArtistPack(Reply<std::vector<ArtistPackContext>> callback) {
  return send(group, "getMyArtistPack", user(), callback);
}
Handle Store::equipArtistPack(Reply<> callback, int16_t code, bool isEquip) {
  return send(group, "equipArtistPack", user(code, isEquip), callback);
}
