#pragma once
#include "cards/card_item.h"

// The player gives a card and a theme changer for a card of the same artist with another theme.
class ThemeExchangeAssist {
 public:
  // With the card as it is then: the new one, or the same. Who declines to go on at once isn't answered.
  using CompleteCallback = std::function<void(Shared<CardItem>)>;

  static void Open(Shared<CardItem>, CompleteCallback);
  static void Close();  // answers who still waits
};
