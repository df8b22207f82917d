#include "cards/rules/enhancement_steps.h"

Shared<CardItem> NextLevel(const CardItem& shown, const Shared<CardItem>& now) {
  if (shown.Level() + 1 >= now->Level()) return now;
  auto record = std::make_shared<Card>(*shown.Raw);
  record->level = int16_t(shown.Level() + 1);
  auto next = std::make_shared<CardItem>(record);
  auto bounds = next->FindBalanceData();
  if (!bounds) return next;
  constexpr float ofPrism = 1.1f;
  auto middle = [&](int32_t least, int32_t most) {
    int32_t value = (least + most) / 2;
    return int16_t(now->IsPrism() ? float(value) * ofPrism : float(value));
  };
  record->score = middle(bounds->minScore, bounds->maxScore);
  record->energy = middle(bounds->minEnergy, bounds->maxEnergy);
  return next;
}
