/*
 * Decides which cards can be used up for another, how many places there are, how their chance
 * reads, and which of them to suggest. Both the choice and the number of places hinge on whether
 * the enhanced card has reached its highest level.
 */
#include "cards/rules/materials.h"

#include "cards/inventory_control.h"
#include "cards/rules/card_order.h"
#include "cards/rules/enhancement.h"
#include "foundation/collections/sort.h"

bool IsMaterialFor(const CardItem& material, const CardItem& card) {
  if (material.IsEquip() || material.IsLock() || material.ObjectID() == card.ObjectID()) return false;
  // Stands before the check for material cards, so a finished R card refuses even those.
  if (card.IsMaxLevel() && card.IsRCard()) return false;
  if (material.IsMaterialCard()) return true;
  return !card.IsMaxLevel() ||
         (material.Card->ArtistCode() == card.Card->ArtistCode() && material.Level() == card.Level() &&
          material.CardGradeBonusValue == card.CardGradeBonusValue);
}

size_t MaterialPlaces(const CardItem& card) { return card.IsMaxLevel() ? 1 : size_t(InventoryControl::MaxMaterial); }

float MaterialChance(const CardItem& material, double rate, double probabilityRate) {
  if (material.IsMaterialCard()) return float(int32_t(rate));
  // Cuts off instead of rounding: 0.12345 becomes 1234 and then 12.34.
  return float(int32_t(EnhancementChance(rate, probabilityRate) * 10000)) / 100;
}

int32_t ChanceCategory(double average, const std::array<int32_t, 3>& limits) {
  // A limit must be exceeded, not just met: with limits 10, 20 and 30, an average of 20 gives 1.
  return int32_t(std::ranges::count_if(limits, [average](int32_t limit) { return average > limit; }));
}

std::vector<Shared<CardItem>> RecommendMaterials(std::span<const Shared<CardItem>> listed, size_t places,
                                                 bool isMaterialFirst, int64_t leaderCard) {
  constexpr int64_t nobody = -1;
  std::vector<Shared<CardItem>> chosen(listed.begin(), listed.end());
  std::erase_if(chosen, [leaderCard](auto& card) { return card->ObjectID() == leaderCard; });
  StableSort(chosen, [isMaterialFirst](auto& l, auto& r) {
    // Material cards form one block, at the front or at the back; grades decide only within a
    // block.
    if (l->IsMaterialCard() != r->IsMaterialCard()) return l->IsMaterialCard() == isMaterialFirst ? -1 : 1;
    return l->IsMaterialCard() ? CompareWithHighGrade(*l, *r, nobody) : CompareWithLowGrade(*l, *r, nobody);
  });
  // This can only shorten the list; growing it would add null cards.
  chosen.resize(std::min(chosen.size(), places));
  return chosen;
}
