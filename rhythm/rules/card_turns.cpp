/*
 * Decides which card is in front by counting the measures that pass and dividing them by the
 * length of a turn. Places wrap around the order, and an empty order gives -1, which Find and
 * ImageOf accept.
 */
#include "rhythm/rules/card_turns.h"

void CardTurns::Open(IngameCards cards, std::vector<int32_t> order) {
  cards_ = std::move(cards);
  order_ = std::move(order);
  Restart();
}

void CardTurns::Restart() { indexer_ = 0; }

bool CardTurns::Turn(float measure, float cardRotation) {
  if (int32_t(measure) != measureBefore_) {
    measureBefore_ = int32_t(measure);
    ++measures_;
  }
  // With a cardRotation of 4, 7 measures give 1 and 8 give 2, so the eighth brings the change.
  auto indexer = int32_t(float(measures_) / cardRotation);
  return std::exchange(indexer_, indexer) != indexer;
}

int32_t CardTurns::At(int32_t behindFront) const {
  return order_.empty() ? -1 : order_[size_t(indexer_ + behindFront) % order_.size()];
}

const IngameCard* CardTurns::Find(int32_t index) const {
  if (index < 0 || size_t(index) >= cards_.size()) return nullptr;
  auto& card = cards_[size_t(index)];
  return card ? &*card : nullptr;
}

PlayEffects::CardImage CardTurns::ImageOf(int32_t index) const {
  auto* card = Find(index);
  if (!card) return {.number = index};
  return {index, card->Grade, card->Level, int32_t(card->cardType), card->isSignature, card->IsPrism};
}
