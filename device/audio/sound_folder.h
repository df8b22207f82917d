#pragma once
#include "engine/std.h"

// With slashes, and one at its end. Nothing stays nothing: names are then whole paths.
inline std::string ToSoundFolder(std::string folder) {
  std::ranges::replace(folder, '\\', '/');
  if (!folder.empty() && folder.back() != '/') folder += '/';
  return folder;
}
