#pragma once
#include "app/ports/port.h"
#include "app/viewdata/params.h"

class CardItem;  // a card as the screens show it

// Cards and groups.
namespace Ports {

inline Port<void(int32_t group)> InventoryControl_SetSelectedGroupCode{"InventoryControl_SetSelectedGroupCode"};

struct CardLimits {
  int32_t MaxCardLevel = 5, MaxRCardLevel = 99;
  int32_t MaxCardScore = 99, MaxCardEnergy = 99;
  int32_t MaxRCardTierRange = 10;  // score points of a tier
  std::span<const int32_t> ThemeAbilityValues{};
};
inline Port<CardLimits()> InventoryControl_Limits{"InventoryControl_Limits"};
inline Port<int32_t(int32_t score)> InventoryControl_ScoreRCard{"InventoryControl_ScoreRCard"};
inline Port<int32_t(int32_t score)> InventoryControl_ScoreRCardTier{"InventoryControl_ScoreRCardTier"};
inline Port<int32_t(int32_t above)> InventoryControl_ModRCardTierValue{"InventoryControl_ModRCardTierValue"};
inline Port<CardSmallViewParams(Shared<CardItem>)> ViewControl_SmallCardOf{"ViewControl_SmallCardOf"};

}  // namespace Ports
