#pragma once
#include "engine/std.h"

// Tells this device from others: made at the first question, then kept.
std::string DeviceId();
