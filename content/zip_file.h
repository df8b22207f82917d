#pragma once
#include "engine/std.h"

// Reads a small zip file whole: its files, in their order. Throws when it is damaged.
void ReadZip(const std::filesystem::path&, const std::function<void(const std::string& path, std::string bytes)>&);
