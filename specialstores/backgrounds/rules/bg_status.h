#pragma once
#include "engine/std.h"

// What the player can do with a background that is offered.
enum class BgStatus {
  NotHave,    // buy it
  Have,       // put it into the slideshow
  Using,      // take it out
  OldDay,     // nothing: the sale is over
  Event,      // nothing: it comes with an event
  LinkEvent,  // go to that event
};

struct BgOffer {
  bool isOwned = false, isInSlideshow = false;
  bool isOver = false;                     // the sale
  bool isOfEvent = false, isLink = false;  // isLink: it leads there
};
BgStatus StatusOf(const BgOffer&);
