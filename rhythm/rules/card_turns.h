#pragma once
#include "rhythm/ingame_card.h"
#include "rhythm/play_effects.h"

// The cards of the player's group take turns in front, each for some measures.
class CardTurns {
 public:
  void Open(IngameCards cards, std::vector<int32_t> order);  // `order`: places in the group
  void Restart();                                            // the first card is in front
  bool Turn(float measure, float cardRotation);              // true: another one comes to the front

  // Places in the group; -1: there are no cards.
  int32_t FrontIndex() const { return At(0); }
  int32_t RearIndex() const { return At(1); }
  int32_t TempIndex() const { return At(2); }
  const std::vector<int32_t>& Order() const { return order_; }
  const IngameCard* Find(int32_t index) const;  // null for an empty slot
  PlayEffects::CardImage ImageOf(int32_t index) const;

 private:
  IngameCards cards_;
  std::vector<int32_t> order_;
  int32_t indexer_ = 0;
  int32_t measureBefore_ = 0, measures_ = 0;  // these go on when a play starts anew
  int32_t At(int32_t behindFront) const;
};
