#pragma once
#include <fstream>

#include "tests/support/folder.h"
#include "tests/support/test.h"

// For test programs of the folders below the screens, which lack the parts that screens are made of: all scenes are
// plain ones there. In one .cpp of the program:
//   static const auto* const plain = testing::AddGlobalTestEnvironment(new PlainScenes);
class PlainScenes : public testing::Environment {
  using Path = std::filesystem::path;
  Folder folder_;
  Path shipped_;

  void SetUp() override {
    shipped_ = std::exchange(Resources::folder, folder_.path);
    link(shipped_, folder_.path, [](const Path& file) { return file.filename() != "scenes"; });
    auto scenes = folder_.path / "scenes";
    std::filesystem::create_directory(scenes);
    link(shipped_ / "scenes", scenes, [&](const Path& file) {
      auto name = file.stem().string();
      bool isScreen = name.ends_with("Scene") && name != "NextScene";
      if (isScreen) std::ofstream(scenes / file.filename()) << name << "  use=scene\n";
      return !isScreen;
    });
  }
  void TearDown() override { Resources::folder = shipped_; }

  static void link(const Path& from, const Path& to, const std::function<bool(const Path&)>& isMeant) {
    for (auto& entry : std::filesystem::directory_iterator(from))
      if (isMeant(entry.path())) std::filesystem::create_symlink(entry.path(), to / entry.path().filename());
  }
};
