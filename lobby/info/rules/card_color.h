#pragma once
#include "engine/engine.h"

// Players choose the colours of their cards. The server keeps them as "rrggbb"; what is no such code is black.
Color32 ToCardColor(std::string_view code);
std::string ToColorCode(Color32);
