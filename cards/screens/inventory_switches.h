#pragma once
#include "cards/rules/card_list.h"
#include "wallet/preference.h"

// What the player has chosen in the inventory's sort panel.
namespace InventorySwitches {

inline constexpr PlayerPreference<SORT_TYPE> SortType{"fbrkufbfbtgtxmsv"};
inline constexpr PlayerPreference<bool> IsSortGroup{"nqhqlchhavpttvnl"};       // only cards of the selected group
inline constexpr PlayerPreference<bool> IsSortIntensify{"vawevfawyugcfawku"};  // the same while a card is enhanced
inline constexpr PlayerPreference<bool> IsSortMaterial{"mjyhgrfeduyhpolx"};    // material first
inline constexpr PlayerPreference<bool> IsSortLock{"jwduffkwamradwdw"};        // locked cards first
inline constexpr PlayerPreference<bool> IsFilterPrism{"mjyacaberryfeev"};      // only prism cards, and material

}  // namespace InventorySwitches
