#pragma once
#include <cstdint>

// The number of operator new calls so far in this program, for tests that a steady frame allocates nothing.
int64_t allocations();

// Those of the calling thread, for what is measured while others still load.
int64_t ownAllocations();
