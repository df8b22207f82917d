#pragma once
#include "foundation/types.h"
#include "net/enums.h"
#include "stage/preference.h"

// The account that this device signs in with.
class LoginControl {
 public:
  static AuthProvider Provider();
  static std::string AccountCode();                         // empty: there is no account yet
  static void ClearAccount(bool isDeleteQuarvAccountData);  // forgets it
  static DateTime CreatedAt();                              // when it was made; DateNone: unknown

  // --- How the player has the songs and groups ordered.
  static constexpr DeviceNumber GroupSorting{"rmfnqthxldr", 200}, MusicSorting{"abwlrthxlda"};
  static constexpr PlayerPreference<int32_t> SortType{"fewafiawvafxawef"};  // 0: songs, 1: groups
  static constexpr PlayerPreference<bool> IsFavoriteSort{"zyvaxavarryz"};

  // --- Marks that the server hasn't been told of: true for a new one, false for one that was taken back.
  using Marks = std::map<int32_t, bool>;
  static Marks MusicFavoriteList(), GroupFavoriteList();
  static void SetMusicFavoriteList(const Marks&), SetGroupFavoriteList(const Marks&);
};
