/*
 * Checks two jobs that overlap with the game's frames: loads whose results are dropped on other
 * threads, and the takeover of version files from older games. Both tests keep stepping the game
 * while they wait.
 */
#include "tests/content/downloads.h"

using namespace WWWFile;

// Results are dropped wherever their last holder ends.
TEST_F(Downloads, droppedOnOtherThreads) {
  auto url = serve("dropped", pngOf(16, 16));
  std::vector<std::thread> threads;
  int answers = 0;
  // The hundred loads share ten RAM names: "3" serves loads 3, 13 and so on up to 93. Their files
  // differ, and a step after every fifth load mixes new loads with releases.
  for (int i = 0; i < 100; ++i) {
    auto load = [&] {
      return LoadFrom_Ram_or_File_or_Location(TYPE::ReverseTexture, std::to_string(i % 10), folder + std::to_string(i),
                                              "v=1", Location::CreateNet(url, false), 0, ORDER::Default,
                                              [&](auto&) { ++answers; });
    };
    // load() still runs on the test's thread; the new thread takes over the result and only lets
    // go of it.
    threads.emplace_back([result = load()]() mutable {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      result = nullptr;
    });
    if (i % 5 == 0) step();
  }
  EXPECT_TRUE(runUntil([&] { return answers == 100; }));
  // Until its thread has ended, a result may still be held, so the counts are read after the
  // joins.
  for (auto& thread : threads) thread.join();
  step();
  for (int i = 0; i < 10; ++i) EXPECT_EQ(GetRamCacheRefCount(std::to_string(i)), 0);
}

TEST_F(Downloads, versionsOfOlderGames) {
  auto data = AssetPathControl::PATH_FOLDER_DATA.Text();
  for (int i = 0; i < 300; ++i) write(fmt::format("{}old/{}.bytes.ver", folder, i), fmt::format("v={}", i));
  // Of the 300 version files, just this one gets its data file, so v=299 can be asked for below.
  write(folder + "old/299.bytes", "");
  WWWFile::LoadOldVersionFileAsync();
  EXPECT_TRUE(WWWFile::IsLoadingOldVersionFile());
  // A save in the midst of the takeover must leave no index behind; the same call after its end
  // writes one.
  WWWFile::SaveVersionInfo();
  EXPECT_EQ(read(data + "url_version.bin"), "-");
  auto ended = [] { return !WWWFile::IsLoadingOldVersionFile(); };
  for (int i = 0; i < 1000 && !ended(); ++i, std::this_thread::sleep_for(std::chrono::milliseconds(5))) {
    EXPECT_LT(WWWFile::OldVersionProgress(), 1);
    step();
  }
  EXPECT_TRUE(ended());
  EXPECT_TRUE(WWWFile::FileExists(folder + "old/299.bytes", "v=299"));
  WWWFile::SaveVersionInfo();
  EXPECT_NE(read(data + "url_version.bin"), "-");
}
