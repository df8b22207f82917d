#pragma once
#include "cards/card_item.h"

// Cards that are used up to enhance another one.

// Below its highest level a card takes all that are free. From there it rises to the next grade, with one card like it
// or a material card; an R card doesn't rise any more.
bool IsMaterialFor(const CardItem& material, const CardItem& card);
size_t MaterialPlaces(const CardItem&);

// The chance of one material as players read it: in percent, with two digits. See EnhancementChance.
float MaterialChance(const CardItem& material, double rate, double probabilityRate);

// How the chance of all together is told: 0 and 1 are low. The limits part the average chances.
int32_t ChanceCategory(double average, const std::array<int32_t, 3>& limits);
constexpr bool IsLowChance(int32_t category) { return category < 2; }
constexpr bool IsCertain(double average) { return average >= 10000; }  // of material cards alone

// The least valuable of those that are listed; never the leader.
std::vector<Shared<CardItem>> RecommendMaterials(std::span<const Shared<CardItem>> listed, size_t places,
                                                 bool isMaterialFirst, int64_t leaderCard);
