#pragma once
#include "engine/std.h"

// Folders have readable names in the game's package and others, without meaning, on the device.
class ChangeFolderName {
 public:
  struct Names {
    std::string_view origin, chaos;  // readable, and on the device
  };
  static std::span<const Names> All();

  // Whether that folder holds a tree with the readable root name; with `forced` also one with the other.
  static bool CheckRootFolderName(const std::string& rootPath, bool forced);
  // Renames the folder and all below it. One that can't be renamed keeps its name.
  static void RecursiveChangeFolderName(const std::string& rootPath, bool isChangeChaos);
  // "zv/image/a.png" is "/asiudgasg/asodhsg/a.png" on the device.
  static std::string Conversion(std::string_view path, bool originToChaos);
};
