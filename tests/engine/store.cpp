/*
 * Saves key stores and opens them again, with files that are whole, cut off, without their key or
 * impossible to write. Reopening always reads from disk, so the tests see what a restarted game
 * would see. Beside the store's file the tests look at its backup, its key and the copies set
 * aside when something could not be read. Where a test restarts the game, both runs share one home
 * folder, and the first run has to end before the second begins.
 */
#include <fstream>

#include "tests/support/folder.h"
#include "tests/support/test.h"

namespace fs = std::filesystem;

namespace {

std::string contents(const fs::path& file) {
  std::ifstream in(file, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

// Appends to the whole file name instead of replacing an extension, so "own" with ".bak" gives
// "own.bak". The path comes by value, which leaves the caller's own unchanged.
fs::path beside(fs::path file, std::string_view ending) { return file += ending; }

// A store that was saved on two days.
struct TwoDays {
  // Comes before the path and the store, as members are made in this order and both need the
  // running game's folder.
  Headless game;
  fs::path file = Paths::persistent() / "own";
  std::unique_ptr<KeyStore> store = KeyStore::open(file);
  TwoDays() {
    // The second save leaves day 2 in the file and day 1 in its backup, the state that damaged
    // files fall back to.
    for (int day : {1, 2}) {
      store->setInt("day", day);
      store->save();
    }
  }
  // Opens the file anew on each call, so the answer comes from disk and not from the store still
  // held in memory.
  int day() { return KeyStore::open(file)->getInt("day"); }
  static void cutOff(const fs::path& file) { fs::resize_file(file, fs::file_size(file) / 2); }
};

}  // namespace

TEST(Store, valuesSurviveARestart) {
  Folder home;
  std::string text = "한국어 \"a\\b\"\tand\nmore\\n";
  {
    // Nothing in this block saves; the values have to be written by the time the game ends.
    Headless game({.home = home.path});
    preferences().setInt("least", INT32_MIN);
    preferences().setFloat("third", 1.0f / 3);
    preferences().setText("a key\twith\nall", text);
    preferences().setText("empty", "");
    preferences().setInt("removed", 1);
    preferences().remove("removed");
  }
  Headless game({.home = home.path});
  EXPECT_EQ(preferences().getInt("least"), INT32_MIN);
  EXPECT_EQ(preferences().getFloat("third"), 1.0f / 3);
  EXPECT_EQ(preferences().getText("a key\twith\nall"), text);
  EXPECT_TRUE(preferences().has("empty"));
  EXPECT_FALSE(preferences().has("removed"));
  EXPECT_EQ(preferences().getInt("third", 7), 7);  // of another kind
}

TEST(Store, aCutOffFileGivesTheStateBefore) {
  TwoDays test;
  EXPECT_EQ(test.day(), 2);
  test.cutOff(test.file);
  EXPECT_EQ(test.day(), 1);
  // Asked twice, because the first opening has already moved the damaged file aside and the second
  // must still find day 1.
  EXPECT_EQ(test.day(), 1);
  EXPECT_TRUE(fs::exists(beside(test.file, ".unreadable")));
}

TEST(Store, unreadableFilesAreKept) {
  TwoDays test;
  test.cutOff(test.file);
  test.cutOff(beside(test.file, ".bak"));
  // Read before the store is opened, since opening moves the file to another name.
  auto damaged = contents(test.file);
  EXPECT_EQ(test.day(), 0);

  test.store->setInt("day", 3);
  test.store->save();
  EXPECT_EQ(test.day(), 3);
  // The later save made a new file and left the damaged bytes as they were.
  EXPECT_EQ(contents(beside(test.file, ".unreadable")), damaged);
  EXPECT_TRUE(fs::exists(beside(test.file, ".bak.unreadable")));
  EXPECT_EQ(test.game.errors().size(), 1u);  // both files in one line
}

TEST(Store, secretsNeedTheirKey) {
  Folder home;
  fs::path file;
  {
    Headless game({.home = home.path});
    // The path is noted while the game runs and used after it has ended.
    file = Paths::persistent() / "secrets";
    secrets().setText("token", "open sesame");
    secrets().save();
  }
  auto key = beside(file, ".key");
  // Neither the name nor the value may stand readable in the file.
  for (auto word : {"token", "sesame"}) EXPECT_EQ(contents(file).find(word), std::string::npos);
  for (auto& each : {file, key})
    EXPECT_EQ(fs::status(each).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  {
    Headless game({.home = home.path});
    EXPECT_EQ(secrets().getText("token"), "open sesame");
  }
  // Without its key the file can't be read, so it is treated like a damaged one: no values, and
  // the file set aside.
  fs::remove(key);
  Headless game({.home = home.path});
  EXPECT_FALSE(secrets().has("token"));
  EXPECT_TRUE(fs::exists(beside(file, ".unreadable")));
}

TEST(Store, aFullDiskLeavesNothingToMoveAside) {
  Headless game;
  auto file = Paths::persistent() / "own", backup = beside(file, ".bak");
  auto store = KeyStore::open(file);
  store->setInt("day", 1);
  // Linux answers writes to /dev/full with "no space left", so this link stands for a full disk
  // under the backup's name.
  fs::create_symlink("/dev/full", backup);
  store->save();
  EXPECT_EQ(game.errors().size(), 1u);
  // The failed save has cleared the link away, which lets the next one succeed without a further
  // error.
  EXPECT_FALSE(fs::is_symlink(backup));
  store->save();  // there is room again
  EXPECT_EQ(KeyStore::open(file)->getInt("day"), 1);
  EXPECT_EQ(game.errors().size(), 1u);
}
