/*
 * Starts writes, a read and a delete on storage, and uses Background::End() as the barrier after
 * which counters and files are looked at.
 */
#include "foundation/background.h"
#include "foundation/storage.h"
#include "tests/support/test.h"

namespace {

// What was begun is finished before the program ends, and a failure arrives there, too.
TEST(StorageThreads, endsAreWaitedFor) {
  auto folder = std::filesystem::temp_directory_path() / ("storage_threads." + std::to_string(getpid()));
  // The callbacks hold these by reference and may run on other threads, so they are atomic and
  // must outlive End().
  std::atomic<int> written = 0, failed = 0;
  for (int i = 0; i < 20; ++i)
    IO::Storage::WriteAllText(
        folder / std::to_string(i), std::string(100'000, 'x'), [&](int code) { written += code == 0; }, false);
  IO::Storage::ReadAllBytes(
      folder / "absent", [&](int code, std::string bytes) { failed += code == -1 && bytes.empty(); }, false);
  IO::Storage::Delete(folder / "absent", [](int) { throw std::runtime_error("the callback's own fault"); }, false);
  // Without this wait the counts and file sizes below would be read while work is still under way.
  Background::End();
  EXPECT_EQ(written, 20);
  EXPECT_EQ(failed, 1);
  for (int i = 0; i < 20; ++i) EXPECT_EQ(std::filesystem::file_size(folder / std::to_string(i)), 100'000u);
  std::filesystem::remove_all(folder);
}

}  // namespace
