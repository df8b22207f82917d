#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// The player's cards. They are named by their object identifiers.
class CardInventory : public ICommand {
 public:
  static Handle getCardList(Reply<> callback);  // fills the table of owned cards

  static Handle equip(Reply<> callback, int64_t cardObjectID);
  static Handle multiEquip(Reply<> callback, std::vector<int64_t> cardObjectID);
  static Handle unequip(Reply<> callback, int64_t cardObjectID);
  static Handle multiUnequip(Reply<> callback, std::vector<int64_t> cardObjectID);
  static Handle lockCard(Reply<> callback, int64_t cardObjectID, bool isLock);
  static Handle multiLock(Reply<> callback, std::vector<int64_t> cardObjectID, bool isLock);
  static Handle sell(Reply<> callback, int64_t cardObjectID);
  static Handle sellBundle(Reply<> callback, std::vector<int64_t> sellArray);
  static Handle changeTheme(Reply<std::optional<Card>> callback, int64_t cardObjectID);  // the card as it is now

  // Enhance a card, below its highest level and at it. When prices or chances have changed meanwhile, they say so and
  // restart the game; then they don't call back.
  static Handle intensify(Reply<std::optional<CardIntensify>> callback, int64_t intensifyCardObjectID,
                          double probabilityRate, double priceRate, std::vector<int64_t> materialCardObjectID);
  static Handle upgrade(Reply<std::optional<CardIntensify>> callback, int64_t requestCardObjectID, double priceRate,
                        int64_t targetCardObjectID);

 private:
  static Handle enhance(std::string method, Json::Array paramz, Reply<std::optional<CardIntensify>> callback);
};
