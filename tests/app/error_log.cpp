// The file that tells developers what went wrong, and what the game was doing.
#include <fstream>

#include "app/debug_control.h"
#include "tests/app/started_game.h"

namespace {

struct ErrorLog : StartedGame {
  ErrorLog() {
    game.setDate(1'704'460'029'000);  // 2024-01-05 13:07:09
    DebugControl::OpenOnetime();
  }
  static std::string text() {
    std::ifstream file(DebugControl::ErrorLogFilePath(), std::ios::binary);
    return {std::istreambuf_iterator(file), {}};
  }
  static std::vector<std::string> lines() {
    std::vector<std::string> all;
    std::string rest = text();
    for (size_t end; (end = rest.find("\r\n")) != rest.npos; rest.erase(0, end + 2)) all.push_back(rest.substr(0, end));
    return all;
  }
};

}  // namespace

TEST_F(ErrorLog, aRecord) {
  EXPECT_EQ(std::filesystem::path(DebugControl::ErrorLogFilePath()).filename(), "zv_error.2024.1.5.13.7.9.txt");
  Log::write(LogLevel::Info, "all is well");
  EXPECT_EQ(text(), "");

  openScene(SCENE_TYPE::Lobby);
  preferences().setText("User_Id", "12");
  Log::write(LogLevel::Error, "it broke", "A\n\nB\n");
  const char* expected[] = {
      "",
      "----------",
      "* state:Exception",
      "* log:it broke",
      "* callstack:",
      "    [0] A",
      "    [2] B",
      "* date(utc):2024-01-05 13:07:",
      "* version:",
      "* asset:",
      "* scene:Lobby",
      "* user:12",
      "* playtime:",
      "* restart:",
      "* wwwfile.ramcache size:",
  };
  auto record = lines();
  ASSERT_GE(record.size(), std::size(expected));
  for (size_t i = 0; i < std::size(expected); ++i) EXPECT_TRUE(record[i].starts_with(expected[i])) << record[i];
  EXPECT_TRUE(text().ends_with("\r\n"));
}

TEST_F(ErrorLog, twoHundredOfARun) {
  auto count = [] { return std::ranges::count(lines(), "* state:Warning"); };
  for (int i = 0; i < 150; ++i) Log::write(LogLevel::Warning, "again");
  DebugControl::Close();
  Log::write(LogLevel::Warning, "nobody listens");
  EXPECT_EQ(count(), 150);
  DebugControl::Open();  // as after a restart of the game
  for (int i = 0; i < 51; ++i) Log::write(LogLevel::Warning, "again");
  EXPECT_EQ(count(), 200);
}

TEST_F(ErrorLog, aLostFolderCostsOnlyTheRecord) {
  std::filesystem::remove_all(Paths::cache());
  Log::write(LogLevel::Warning, "lost");
  std::filesystem::create_directories(Paths::cache());
  Log::write(LogLevel::Warning, "kept");
  EXPECT_EQ(std::ranges::count(lines(), "* log:kept"), 1);
}
