#pragma once
#include "engine/std.h"

namespace demo {

std::string read(const std::filesystem::path&);  // empty when it isn't there
// Files that already hold the content stay as they are: false.
bool writeIfNew(const std::filesystem::path&, std::string_view content);

}  // namespace demo
