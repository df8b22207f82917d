#pragma once
#include <functional>

// The player looks through the themes of a group, equips one at a time, locks its cards, makes it the leader theme, or
// looks at a card.
class SelectThemeAssist {
 public:
  static void Open(int32_t groupCode, std::function<void(bool)> closed);  // tells true, however it was closed
};
