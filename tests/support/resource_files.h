#pragma once
#include <fstream>

#include "engine/engine.h"
#include "tests/support/folder.h"

// A resources folder of its own for one test: ResourceFiles files{{"clips/open.clip", "length 1"}};
struct ResourceFiles {
  Folder folder;
  std::filesystem::path before = Resources::folder;

  ResourceFiles(std::initializer_list<std::pair<std::string, std::string>> files) {
    Resources::folder = folder.path;
    for (auto& [name, text] : files) {
      std::filesystem::create_directories((folder.path / name).parent_path());
      std::ofstream(folder.path / name, std::ios::binary) << text;
    }
  }
  ~ResourceFiles() { Resources::folder = before; }
};
