#pragma once
#include <cstdint>

// The number of operator new calls so far in the calling thread, for tests that a steady frame allocates nothing.
// Other threads don't count: they still load and answer while a test looks at the game's own.
int64_t allocations();
