#pragma once
#include "app/records/reward.h"
#include "cards/inventory_control.h"

// The card book: which cards the player has ever had.
class CardBookControl {
 public:
  static void GetList(bool isMe, int64_t userObjectID, std::function<void(int32_t result)>);

  // Enters the best card of each kind, unless the book has it already. Answers like the next.
  static void RegistWithCardItemMap(const InventoryControl::CardItems&, std::function<void(int32_t result)>,
                                    bool ignoreGradeup = false);
  // Enters the new cards of rewards; with a tag, only of those that carry it. Answers 1000, also when there are none,
  // or the code of what went wrong. `ignoreGradeup`: groups that rise aren't told of.
  static void RegistWithProvideList(const ProvideList&, std::function<void(int32_t result)>,
                                    const std::string& tag = "", bool ignoreGradeup = false);

  static void Clear();  // the grades and cards that the player has seen; the book stays
};
