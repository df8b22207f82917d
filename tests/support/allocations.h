#pragma once
#include <cstdint>

// The number of operator new calls so far in this program, for tests that a steady frame allocates nothing.
int64_t allocations();
