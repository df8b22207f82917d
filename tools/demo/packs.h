#pragma once
#include <filesystem>

#include "engine/std.h"

namespace demo {

struct PackedFile {
  std::string url, path;         // the path is one below the game's document folder
  std::filesystem::path source;  // as the server has it
  bool isReversed = false;       // as the device keeps it
};

// A zip file of these, by their paths. The same files give the same bytes.
std::string zipOf(const std::vector<std::pair<std::string, std::string>>& files);

// Fills a folder with one type of packs, of about that many bytes each. The same files give the same packs.
void writePacks(const std::filesystem::path& folder, const std::vector<PackedFile>&, size_t packSize = 8 << 20);

}  // namespace demo
