#pragma once
#include "foundation/json.h"

// Runs what belongs to others, a callback or a listener: an error of theirs is logged, and we go on.
void Guarded(std::string_view whose, const std::function<void()>& run);

// Where a reply doesn't fit, without the value that stands there: it may be a secret.
std::string PlaceOf(const JsonError&);
