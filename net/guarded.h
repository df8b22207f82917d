#pragma once
#include "foundation/json.h"

// Runs what belongs to others, a callback or a listener: an error of theirs is logged, and we go on.
void Guarded(std::string_view whose, const std::function<void()>& run);

// "result.cards[3].code": where a reply doesn't fit, without the value that stands there, which may be a secret.
std::string PlaceOf(std::string root, const JsonError&);
