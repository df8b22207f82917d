#pragma once
#include "carddata/master/card_control.h"
#include "net/records.h"

// A card that the player owns. Whoever shows, equips or sells it holds the same object. Cards that nobody owns, of
// rehearsals and rankings, are made from the tables.
class CardItem {
 public:
  explicit CardItem(Shared<::Card> account);
  explicit CardItem(::Card account) : CardItem(std::make_shared<::Card>(std::move(account))) {}
  CardItem(Shared<CardControl::Data>, CardGrade, int16_t level);

  // The record of the server changes by being replaced: whoever keeps the former one sees what the card was before.
  void SetAccount(Shared<::Card> account);

  Shared<::Card> Raw;              // as the server has it
  Shared<CardControl::Data> Card;  // what the tables say of it; null for an unknown card
  int16_t IntensifyCode = -1;      // of its grade and level; see CardIntensifyControl
  float CardGradeBonusValue = 0;   // what its grade counts in a deck
  int32_t SellPrice = 0;           // rhythm points
  int32_t SortCardIndex = 0;       // its place in lists of all cards; 0 for material
  int32_t ThemeLevel = 0;          // that its deck gives it; 0 when not equipped
  bool IsMaterial = false;         // chosen to enhance another one
  bool IsNew = false;

  int64_t ObjectID() const { return Raw->objectID; }
  int32_t CardID() const { return Raw->cardID; }
  CardGrade Grade() const { return Raw->grade; }
  int16_t Level() const { return Raw->level; }
  int16_t Score() const { return Raw->score; }
  int16_t Energy() const { return Raw->energy; }
  int32_t StatSummary() const { return Score() + Energy(); }
  int32_t ThemeValue() const;  // what the theme level adds

  bool IsEquip() const { return Raw->isEquip; }
  bool IsLock() const { return Raw->isLock; }
  void SetEquip(bool isEquip) { Raw->isEquip = isEquip; }
  void SetLock(bool isLock) { Raw->isLock = isLock; }

  bool IsPrism() const { return Card && Card->IsPrism(); }
  bool IsRCard() const { return Grade() == CardGrade::R; }
  bool IsMaxLevel() const;
  bool IsReflection() const { return Grade() > CardGrade::B; }  // it gleams
  bool IsGlow() const { return Grade() > CardGrade::S; }
  bool IsMaterialCard() const { return Card && Card->IsMaterial(); }
  bool IsUnAvailableCard() const;  // no deck takes it
  bool IsViewCard() const { return Card && Card->IsViewCard; }

  Shared<CardBalanceData> FindBalanceData() const;  // the bounds of its stats; null: there are none
  // Add the pictures that its views show.
  void ExtractLargeImagePath(std::vector<Shared<DownloadPath>>&) const;
  void ExtractSmallImagePath(std::vector<Shared<DownloadPath>>&) const;

  ::Card ToCard(int32_t code) const;  // the record that another card would have with its stats; never locked
  std::string ToCardJSON() const;
  std::string ToString() const;
};
