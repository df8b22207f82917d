#pragma once
#include "engine/std.h"

// Measure of a place in a song, "3-2" being the second beat of the third measure: 3.25. None: the text is no place.
std::optional<float> MeasureOf(std::string_view place);
