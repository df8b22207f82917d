#pragma once
#include "data/records/event.h"
#include "foundation/types.h"

// The premium box of a collect event.
DateTime PremiumBoxNextOpenTime(const CollectEventInfo&, const CollectEventData&);
// Yesterday's openings don't count, even before the server has said so.
bool IsPremiumBoxFree(const CollectEventInfo&, const CollectEventData&, DateTime now);
