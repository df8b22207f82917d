#pragma once
#include "engine/engine.h"

// A colour that came as text with a record, RRGGBBAA. One that can't be read is told in the log, and the usual one
// taken: no screen stays away for its sake.
Color32 ReadableColor(std::string_view text, Color32 usual, std::string_view table, int64_t code);
