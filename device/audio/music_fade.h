#pragma once
#include "engine/std.h"

// The music after a film, under which it was low: it comes back slowly, or at once when `isCut` says so.
Task RaiseMusic(std::function<bool()> isCut = nullptr);
