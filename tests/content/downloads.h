#pragma once
#include <fstream>

#include "content/managed.h"
#include "content/paths.h"
#include "server/standin.h"
#include "tests/support/folder.h"
#include "tests/support/test.h"

// A game that downloads, and a server with the files that the test puts there.
struct Downloads : testing::Test {
  Folder served, home;
  standin::Server server{{.content = served.path}};
  std::optional<Headless> started{std::in_place, App::Options{.home = home.path}};
  Headless& game = *started;
  std::string folder = AssetPathControl::PATH_FOLDER_DOCUMENT;

  Downloads() { Object::create("Game")->add<CoroutineTaskManager>(); }
  ~Downloads() override { WWWFile::Terminate(); }

  void restart() {  // on the same device
    WWWFile::Terminate();
    started.emplace(App::Options{.home = home.path});
    Object::create("Game")->add<CoroutineTaskManager>();
  }

  std::string serve(const std::string& name, const std::string& bytes) {  // gives its address
    write(served.path / name, bytes);
    return server.address() + "/content/" + name;
  }
  static void write(const std::filesystem::path& path, const std::string& bytes) {
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path, std::ios::binary) << bytes;
  }
  static std::string read(const std::filesystem::path& path) {  // "-" when it isn't there
    std::ifstream file(path, std::ios::binary);
    return file ? std::string(std::istreambuf_iterator<char>(file), {}) : "-";
  }
  int requests(const std::string& name = "") {  // for files that begin so
    int count = 0;
    for (auto& seen : server.log()) count += seen.what.starts_with("/content/" + name);
    return count;
  }

  void step() {
    game.step();
    WWWFile::Update();
  }
  // A hundred seconds of the game take next to no time. Only then its threads are waited for.
  bool runUntil(const std::function<bool()>& condition) {
    for (int frames = 0; !condition(); ++frames) {
      if (frames > 26'000) return false;
      if (frames > 6'000) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      step();
    }
    return true;
  }
  bool finish(const Shared<WWWFile::Result>& result) {
    return runUntil([&] { return result->Value()->IsDone; });
  }
};

inline std::string pngOf(int width, int height) {
  auto bytes = Texture::create(width, height)->png();
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
inline std::string reversed(std::string text) {
  std::ranges::reverse(text);
  return text;
}
