#pragma once
#include "engine/std.h"

// Which offers of backgrounds the player looks at. NONE keeps the choice that was made before.
struct OfferFilter {
  enum class Tap : int32_t { NORMAL, EVENT, LIMIT, ALL, NONE };  // the first three are kinds of sale
  enum class Have : int32_t { ALL, HAVE, NOTHAVE, NONE };
  enum class Group : int32_t { ALL, GROUP, NONE };

  Tap tap = Tap::ALL;
  Have have = Have::ALL;
  Group group = Group::ALL;
  int32_t groupCode = -1;  // for Group::GROUP; -1: none

  void Choose(Tap, Have, Group);
  void Choose(Have, Group);  // where the store's menus take the place of the kinds of sale

  bool Passes(int16_t sellType) const;
  bool Passes(bool isOwned, int32_t ofGroup) const;
};
