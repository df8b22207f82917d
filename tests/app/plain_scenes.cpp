#include <fstream>

#include "tests/support/folder.h"
#include "tests/support/test.h"

// The screens stand in later folders, which this program doesn't have. Here all scenes are plain ones.

namespace {

namespace fs = std::filesystem;

class PlainScenes : public testing::Environment {
  Folder folder_;
  fs::path shipped_;

  void SetUp() override {
    shipped_ = std::exchange(Resources::folder, folder_.path);
    link(shipped_, folder_.path, [](const fs::path& file) { return file.filename() != "scenes"; });
    auto scenes = folder_.path / "scenes";
    fs::create_directory(scenes);
    link(shipped_ / "scenes", scenes, [&](const fs::path& file) {
      auto name = file.stem().string();
      bool isScreen = name.ends_with("Scene") && name != "NextScene";
      if (isScreen) std::ofstream(scenes / file.filename()) << name << "  use=scene\n";
      return !isScreen;
    });
  }
  void TearDown() override { Resources::folder = shipped_; }

  static void link(const fs::path& from, const fs::path& to, const std::function<bool(const fs::path&)>& isMeant) {
    for (auto& entry : fs::directory_iterator(from))
      if (isMeant(entry.path())) fs::create_symlink(entry.path(), to / entry.path().filename());
  }
};

const auto* const plain = testing::AddGlobalTestEnvironment(new PlainScenes);

}  // namespace
