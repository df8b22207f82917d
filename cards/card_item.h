#pragma once
#include "carddata/master/card_control.h"
#include "net/records.h"

// A card that the player owns. Whoever shows, equips or sells it holds the same object.
class CardItem {
 public:
  explicit CardItem(::Card account);

  Shared<::Card> Raw;              // as the server has it
  Shared<CardControl::Data> Card;  // what the tables say of it; null for an unknown card
  bool IsNew = false;

  int64_t ObjectID() const { return Raw->objectID; }
  int32_t CardID() const { return Raw->cardID; }
  CardGrade Grade() const { return Raw->grade; }
  int16_t Level() const { return Raw->level; }

  void ExtractLargeImagePath(std::vector<Shared<DownloadPath>>&) const;  // adds the pictures of its large view
};

namespace ViewControl {
CardLargeViewParams GetLargeCardViewData(const CardItem&);
}  // namespace ViewControl
