#pragma once
#include <string>

// A number of bytes as the player reads it: "1.50 GB", "12 MB".
std::string MemorySize(int64_t bytes);
