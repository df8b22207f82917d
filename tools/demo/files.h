#pragma once
#include "engine/picture_files.h"

namespace demo {

std::string read(const std::filesystem::path&);  // empty when it isn't there
engine::Pixels pixelsIn(const std::filesystem::path&);
// Files that already hold the content stay as they are: false.
bool writeIfNew(const std::filesystem::path&, std::string_view content);

// Of a line: without the blanks around it, and its parts, trimmed, between the separators.
std::string_view trimmed(std::string_view);
std::vector<std::string_view> split(std::string_view line, char separator);

}  // namespace demo
