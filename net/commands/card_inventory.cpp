#include "net/commands/card_inventory.h"

#include "net/ports.h"
#include "net/response_code.h"

namespace {

constexpr const char* group = "CardInventory";

void TellThatPricesChanged() {
  auto& text = NetPorts::GetString;
  NetPorts::OpenNoticePopup({text(120501001), text(114004103), text(100102030), text(114004102), ""},
                            [](bool) { NetPorts::Reset(); });
}

}  // namespace

Handle CardInventory::getCardList(Reply<> callback) {
  return request(group, "getCardList", user(), [callback](const Handle& reply) {
    if (auto cards = read<std::optional<std::vector<Card>>>(reply)) NetPorts::OpenCards(*cards);
    callback(reply);
  });
}

Handle CardInventory::equip(Reply<> callback, int64_t cardObjectID) {
  return send(group, "equip", user(cardObjectID), callback);
}
Handle CardInventory::multiEquip(Reply<> callback, std::vector<int64_t> cardObjectID) {
  return send(group, "multiEquip", user(cardObjectID), callback);
}
Handle CardInventory::unequip(Reply<> callback, int64_t cardObjectID) {
  return send(group, "unequip", user(cardObjectID), callback);
}
Handle CardInventory::multiUnequip(Reply<> callback, std::vector<int64_t> cardObjectID) {
  return send(group, "multiUnequip", user(cardObjectID), callback);
}
Handle CardInventory::lockCard(Reply<> callback, int64_t cardObjectID, bool isLock) {
  return send(group, "lock", user(cardObjectID, isLock), callback);
}
Handle CardInventory::multiLock(Reply<> callback, std::vector<int64_t> cardObjectID, bool isLock) {
  return send(group, "multiLock", user(cardObjectID, isLock), callback);
}
Handle CardInventory::sell(Reply<> callback, int64_t cardObjectID) {
  return send(group, "sell", user(cardObjectID), callback);
}
Handle CardInventory::sellBundle(Reply<> callback, std::vector<int64_t> sellArray) {
  return send(group, "sells", user(sellArray), callback);
}

Handle CardInventory::changeTheme(Reply<std::optional<Card>> callback, int64_t cardObjectID) {
  return request(group, "changeTheme", user(cardObjectID),
                 [callback](const Handle& reply) { callback(reply, read<std::optional<Card>>(reply, "card")); });
}

Handle CardInventory::enhance(std::string method, Json::Array paramz, Reply<std::optional<CardIntensify>> callback) {
  return request(group, std::move(method), std::move(paramz), [callback](const Handle& reply) {
    bool haveChanged = reply->code() == ResponseCode::NOT_MATCH_EVENT_VALUE ||
                       reply->code() == ResponseCode::MISS_MATCH_INTENSIFY_PRICE;
    haveChanged ? TellThatPricesChanged() : callback(reply, read<std::optional<CardIntensify>>(reply));
  });
}

Handle CardInventory::intensify(Reply<std::optional<CardIntensify>> callback, int64_t intensifyCardObjectID,
                                double probabilityRate, double priceRate, std::vector<int64_t> materialCardObjectID) {
  return enhance("intensify", user(intensifyCardObjectID, materialCardObjectID, probabilityRate, priceRate), callback);
}

Handle CardInventory::upgrade(Reply<std::optional<CardIntensify>> callback, int64_t requestCardObjectID,
                              double priceRate, int64_t targetCardObjectID) {
  return enhance("upgrade", user(requestCardObjectID, targetCardObjectID, priceRate), callback);
}
