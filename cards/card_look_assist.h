#pragma once
#include "cards/card_item.h"

// The player looks at a card that he owns.
class CardLookAssist {
 public:
  using Step = std::function<void()>;

  // Alone: in its own space when it has one, else its large photo or video; what is missing for that is downloaded
  // first. For its space another screen opens: `leaving` runs before that, and `back` never. Else `back` runs once,
  // also when the player didn't want to download anything.
  static void Open(Shared<CardItem>, Step leaving, Step back);

  // What is known of it. A touch on its picture opens it alone. `closed`: as `back` above.
  static void OpenInfo(Shared<CardItem>, Step leaving, Step closed);
};
