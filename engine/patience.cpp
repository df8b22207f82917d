/*
 * Waits up to 100 milliseconds when headless, otherwise not at all.
 */
#include "engine/patience.h"

#include "engine/core.h"

std::chrono::milliseconds engine::framePatience() { return std::chrono::milliseconds(Core::headless() ? 100 : 0); }
