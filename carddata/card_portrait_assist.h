#pragma once
#include "app/viewdata/params.h"
#include "carddata/master/card_control.h"

// Shows a card large, for a phone that is held upright, with its large photo or its film. What these need is on the
// device already: see InstallZoomUpCardAssist.
class CardPortraitAssist {
 public:
  // `isMe`: the player's own card. Those of others have neither photo nor film. `completed` may be none.
  static void Open(const Shared<CardControl::Data>&, const CardLargeViewParams&, std::function<void()> completed,
                   bool isMe);
  static void Close();  // nobody is told any more
};
