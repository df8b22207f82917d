#pragma once
#include "engine/std.h"

// A master table as the game downloads it, of the JSON array of its rows.
std::string tableFile(std::string_view json);
