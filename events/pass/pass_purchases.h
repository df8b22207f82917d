#pragma once
#include "events/pass/screens/star_pass_popup.h"
#include "events/pass/star_pass_control.h"

// What the player buys in the popup of a season pass. It is hidden when these end, and closed when the pass is over or
// the player has left for the store.
Task BuyTiers(Ref<StarPassPopup>, Shared<StarPassControl::DataInfo>);
Task BuyPremiumPass(Ref<StarPassPopup>, Shared<StarPassControl::DataInfo>);
