/*
 * Checks file operations that report through a callback: reading, writing, copying, moving and
 * deleting. CodeOf, Write and Read turn the callback into a return value, and Folder gives each
 * test a directory of its own. Besides plain results the tests look at what a failure leaves
 * behind: old content stays whole, no extra files remain, and one report goes to the logger. Two
 * tests provoke failures with a killed child process and a file size limit.
 */
#include "foundation/storage.h"

#include <signal.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "tests/support/test.h"

namespace {

namespace fs = std::filesystem;
using IO::Storage;

struct Folder {  // empty at the start, gone at the end
  fs::path path;
  Folder() {
    // mkdtemp replaces the X's inside the buffer, so name must be a writable string and not a
    // constant.
    std::string name = (fs::temp_directory_path() / "storage.XXXXXX").string();
    path = mkdtemp(name.data());
  }
  ~Folder() { fs::remove_all(path); }
  fs::path operator/(std::string_view name) const { return path / name; }
  size_t Count() const { return size_t(std::distance(fs::directory_iterator(path), {})); }
};

// The code that an operation gives to its callback; 1: it wasn't called.
template <class Operation>
int CodeOf(Operation operation) {
  // The callback writes to this local, so the operation must call it before returning; the closing
  // true in the calls below sees to that.
  int code = 1;
  operation([&](int c) { code = c; });
  return code;
}
int Write(const fs::path& path, std::string text) {
  return CodeOf([&](auto done) { Storage::WriteAllText(path, text, done, true); });
}
std::string Read(const fs::path& path) {
  std::string read = "not called";
  Storage::ReadAllText(
      path, [&](int code, std::string text) { read = code == Storage::OK ? text : "error " + std::to_string(code); },
      true);
  return read;
}

TEST(Storage, writeAndRead) {
  Folder folder;
  EXPECT_EQ(Write(folder / "deep/below/a", "one"), 0);
  EXPECT_EQ(Write(folder / "deep/below/a", "two"), 0);
  EXPECT_EQ(Read(folder / "deep/below/a"), "two");
  EXPECT_TRUE(Storage::Exists(folder / "deep/below/a"));
  EXPECT_FALSE(Storage::Exists(folder / "deep/below"));
  std::string bytes("\0\xFF\n", 3), read;
  Storage::WriteAllBytes(folder / "b", bytes, nullptr, true);
  Storage::ReadAllBytes(folder / "b", [&](int, std::string b) { read = b; }, true);
  EXPECT_EQ(read, bytes);
}

TEST(Storage, linesAndEncodings) {
  Folder folder;
  using Encoding = Storage::Encoding;
  std::vector<std::string> lines = {"a", "", "\U0001F600 é"}, read;
  auto keep = [&](int, std::vector<std::string> l) { read = l; };
  Storage::WriteAllLines(folder / "l", lines, nullptr, true);
  EXPECT_EQ(Read(folder / "l"), "a\n\n\U0001F600 é\n");
  for (auto encoding :
       {Encoding::UTF8, Encoding::UTF16, Encoding::UTF16BigEndian, Encoding::UTF32, Encoding::UTF32BigEndian}) {
    Storage::WriteAllLines(folder / "l", lines, encoding, nullptr, true);
    Storage::ReadAllLines(folder / "l", keep, true);  // the file itself tells its encoding
    EXPECT_EQ(read, lines) << int(encoding);
  }
  // \r\n, \r and \n each end a line, and one at the very end opens no further line: "\n" is one
  // empty line, empty input none.
  struct Case {
    std::string_view bytes;
    std::vector<std::string> lines;
  } cases[] = {
      {"a\r\nb\rc\n\nd", {"a", "b", "c", "", "d"}},
      {"", {}},
      {"\n", {""}},
      {"\xEF\xBB\xBFx\n", {"x"}},
      {"bad \xFF.", {"bad \uFFFD."}},
      {std::string_view("\xFF\xFE"
                        "a\0b", 5),
       {"a\uFFFD"}}, // cut in the middle of a letter
  };
  for (auto& c : cases) {
    Storage::WriteAllBytes(folder / "l", std::string(c.bytes), nullptr, true);
    Storage::ReadAllLines(folder / "l", keep, true);
    EXPECT_EQ(read, c.lines);
  }
}

TEST(Storage, copyMoveDelete) {
  Folder folder;
  fs::path a = folder / "a", b = folder / "b";
  // The pack is empty or one bool, which calls Copy without or with its overwrite argument;
  // leaving it out refuses like false.
  auto copy = [&](auto... overwrite) {
    return CodeOf([&](auto done) { Storage::Copy(a, b, overwrite..., done, true); });
  };
  auto move = [&] { return CodeOf([&](auto done) { Storage::Move(a, b, done, true); }); };
  auto erase = [&](fs::path path) { return CodeOf([&](auto done) { Storage::Delete(path, done, true); }); };
  Write(a, "a"), Write(b, "b");
  EXPECT_EQ(copy(), -1);
  EXPECT_EQ(copy(false), -1);
  EXPECT_EQ(move(), -1);
  EXPECT_EQ(Read(a) + Read(b), "ab");
  EXPECT_EQ(copy(true), 0);
  EXPECT_EQ(Read(b), "a");
  EXPECT_EQ(erase(b), 0);
  // Deleting a file already gone succeeds, but a missing parent directory, as below, gives -1.
  EXPECT_EQ(erase(b), 0);
  EXPECT_EQ(move(), 0);
  EXPECT_FALSE(Storage::Exists(a));
  EXPECT_EQ(copy(), -1);
  EXPECT_EQ(move(), -1);
  EXPECT_EQ(erase(folder / "absent/c"), -1);
  fs::create_directory(a);
  EXPECT_EQ(erase(a), -1);  // no file
  EXPECT_EQ(CodeOf([&](auto done) { Storage::Move(a, folder / "c", done, true); }), -1);
  // These are the directory a and the file b.
  EXPECT_EQ(folder.Count(), 2u);  // nothing is left over
}

TEST(Storage, moveToAnotherFileSystem) {
  Folder folder;
  fs::path there = fs::path("/dev/shm") / folder.path.filename();
  struct stat a, b;
  // A rename cannot cross file systems, so the move has to copy and then delete. With equal device
  // numbers that path would not be reached, and the test is skipped.
  if (stat(folder.path.c_str(), &a) || stat("/dev/shm", &b) || a.st_dev == b.st_dev)
    GTEST_SKIP() << "there is only one";
  Write(folder / "a", "moved");
  EXPECT_EQ(CodeOf([&](auto done) { Storage::Move(folder / "a", there, done, true); }), 0);
  EXPECT_EQ(Read(there), "moved");
  EXPECT_FALSE(Storage::Exists(folder / "a"));
  fs::remove(there);
}

TEST(Storage, failuresAreReported) {
  Folder folder;
  Write(folder / "file", "");
  std::vector<std::string> reports;
  Storage::Logger = [&](const std::string& text) { reports.push_back(text); };
  // comment is the operation expected in the report, and path2 stays "null" unless there is a
  // second path. Writing to /dev/full fails with no space left, and file/x needs a folder where a
  // file stands.
  struct Case {
    std::function<void(Storage::Done)> operation;
    std::string comment, path2 = "null";
  } cases[] = {
      {[&](auto done) { Storage::WriteAllText(folder / "file/x", "", done, true); },
       "WriteAllText(__internal__checkDir)"},
      {[&](auto done) { Storage::WriteAllText(folder.path, "", Storage::Encoding::UTF8, done, true); },
       "WriteAllText_enc:UTF-8"},
      {[&](auto done) { Storage::WriteAllBytes("/dev/full", "x", done, true); }, "WriteAllBytes"},
      {[&](auto done) {
         Storage::ReadAllBytes(folder / "absent", [done](int code, std::string) { done(code); }, true);
       }, "ReadAllBytes"},
      {[&](auto done) { Storage::ReadAllText(folder.path, [done](int code, std::string) { done(code); }, true); },
       "ReadAllText"},
      {[&](auto done) { Storage::Copy(folder / "absent", folder / "b", true, done, true); }, "Copy_overwrite:True",
       (folder / "b").string()},
      {[&](auto done) { Storage::Delete(std::string("\0", 1), done, true); }, "Delete"},
  };
  for (auto& c : cases) {
    reports.clear();
    EXPECT_EQ(CodeOf(c.operation), -1) << c.comment;
    // ASSERT, because reports[0] is read next.
    ASSERT_EQ(reports.size(), 1u) << c.comment;
    EXPECT_TRUE(reports[0].starts_with("STORAGE_EXCEPTION:")) << reports[0];
    EXPECT_NE(reports[0].find(", RET:-1, COMMENT:" + c.comment + ", PATH_1:"), std::string::npos) << reports[0];
    EXPECT_TRUE(reports[0].ends_with(", PATH_2:" + c.path2)) << reports[0];
  }
  Storage::Logger = nullptr;
}

// Whatever is read was written whole.
TEST(Storage, killedWhileWriting) {
  Folder folder;
  fs::path path = folder / "file";
  // One repeated letter per version, so a mix of two versions or a short file shows up in the
  // comparison.
  auto version = [](int i) { return std::string(200'000, char('a' + i % 26)); };
  Write(path, version(0));
  for (int round = 0; round < 20; ++round) {
    pid_t child = fork();
    if (child == 0) {
      for (int i = 0;; ++i) Write(path, version(i));
    }
    // Waits 1000 microseconds in round 0 and 14300 in round 19, so the kill can hit different
    // moments of a write.
    usleep(useconds_t(1000 + 700 * round));
    kill(child, SIGKILL);
    // After this the child is gone and cannot write during the read.
    waitpid(child, nullptr, 0);
    std::string text = Read(path);
    ASSERT_EQ(text, std::string(200'000, text[0]));
  }
  Write(path, "x");
  EXPECT_EQ(folder.Count(), 1u);  // the next write takes up what the killed one left
}

TEST(Storage, noSpace) {
  Folder folder;
  Write(folder / "file", "old");
  // Going over the size limit would by default end the process with this signal; ignored, the
  // write fails with an error instead.
  signal(SIGXFSZ, SIG_IGN);
  rlimit all, little;
  getrlimit(RLIMIT_FSIZE, &all);
  // Lowers the soft limit alone, to 1000 bytes, so the 5000 below do not fit. The hard limit
  // stays, which lets the old value be set again.
  little = {1000, all.rlim_max};
  setrlimit(RLIMIT_FSIZE, &little);
  int code = Write(folder / "file", std::string(5000, 'x'));
  // Restored before the checks, so that later writes are not limited.
  setrlimit(RLIMIT_FSIZE, &all);
  EXPECT_EQ(code, -1);
  EXPECT_EQ(Read(folder / "file"), "old");
  EXPECT_EQ(folder.Count(), 1u);
}

}  // namespace
