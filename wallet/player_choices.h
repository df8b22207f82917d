#pragma once
#include "wallet/preference.h"

// What the device remembers beside the account.
namespace LoginControl {

// --- Switches for sounds. Change them, then apply them.
bool IsPlayBgmSound();
void SetIsPlayBgmSound(bool);
void SetBgmSound();
bool IsPlayEffectSound();
void SetIsPlayEffectSound(bool);
void SetEffectSound();

// --- The order of lists.
inline constexpr DeviceNumber GroupSorting{"rmfnqthxldr", 200};
inline constexpr DeviceNumber MusicSorting{"abwlrthxlda"};
inline constexpr PlayerPreference<int32_t> SortType{"fewafiawvafxawef"};  // by songs or by groups
inline constexpr PlayerPreference<bool> IsFavoriteSort{"zyvaxavarryz"};   // favourites come first

// --- The player's favourites. A code stays here with false when it is none any more: the server has to hear of it.
using Favorites = std::map<int32_t, bool>;
Favorites MusicFavoriteList();
void SetMusicFavoriteList(const Favorites&);
Favorites GroupFavoriteList();
void SetGroupFavoriteList(const Favorites&);

}  // namespace LoginControl
