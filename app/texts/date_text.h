#pragma once
#include "foundation/types.h"

// A date in the player's language, by a pattern of the text tables: yyyy yy, MMMM (name) MMM (short) MM M, dd d, dddd
// (weekday) ddd, HH H, hh h with tt (AM or PM), mm m, ss s. All else stays as it is, and 'quoted' letters do, too.
std::string DateText(DateTime, std::string_view pattern);
