#include "music/music_control.h"
#include "music/record_control.h"
#include "music/world_record_control.h"
#include "net/time_control.h"
#include "server/music.h"
#include "stage/game_records.h"
#include "stage/game_results.h"
#include "stage/game_stage.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"

using namespace std::literals;

namespace {

constexpr int64_t hour = 3'600'000;

// On the last evening of a month, by the server's clock.
struct LastEvening : SignedInGame {
  int64_t untilMidnight = 0;

  LastEvening() {
    auto now = TimeControl::CurrentTime();
    auto next = now.Month() == 12 ? DateTime(now.Year() + 1, 1, 1) : DateTime(now.Year(), now.Month() + 1, 1);
    moveClock(*this, std::chrono::floor<std::chrono::milliseconds>(next - now) - 1h);
  }
  void signInAgain() {  // the records as the server has them now
    bool isDone = false;
    GameControl::GetStageStatus([&](int32_t) { isDone = true; });
    runUntil([&] { return isDone; });
  }
  void clear(int16_t song, int64_t score) {
    player([&](auto& player, auto& world) {
      keepClear(player, {.music = song, .score = score, .stars = 3}, world.now());
    });
  }
  std::vector<RecordControl::MyRecordInfo> months(int16_t song, int year) {
    int32_t result = 0;
    RecordControl::GetMyRecords([&](int32_t code) { result = code; }, song, std::to_string(year));
    runUntil([&] { return result != 0; });
    return RecordControl::myRecords();
  }
};

}  // namespace

TEST(Months, achievementsBeginAnewAtMidnight) {
  LastEvening game;
  auto evening = TimeControl::CurrentTime();
  int32_t qualifying = MusicControl::GetData(1)->MyrecordQualifyingScore();
  game.clear(1, qualifying);
  game.clear(2, qualifying - 1);
  game.signInAgain();
  EXPECT_EQ(RecordControl::AchievementMusicCount(), 1);
  EXPECT_TRUE(MusicControl::GetData(1)->IsAchievement());
  EXPECT_FALSE(MusicControl::GetData(2)->IsAchievement());

  moveClock(game, 2h);
  EXPECT_FALSE(MusicControl::GetData(1)->IsAchievement());
  EXPECT_EQ(RecordControl::AchievementMusicCount(), 0);
  EXPECT_EQ(GameControl::GetRecord(1)->highscore, 0);

  game.clear(1, qualifying + 5);
  game.signInAgain();  // server and client agree on the month
  EXPECT_EQ(RecordControl::AchievementMusicCount(), 1);

  auto now = TimeControl::CurrentTime();
  auto months = game.months(1, evening.Year());
  ASSERT_EQ(months.size(), 12u);
  EXPECT_EQ(months[size_t(evening.Month() - 1)].score, qualifying);
  months = game.months(1, now.Year());
  EXPECT_EQ(months[size_t(now.Month() - 1)].score, qualifying + 5);
  EXPECT_EQ(std::ranges::count_if(months, &RecordControl::MyRecordInfo::isPlay), now.Month() == 1 ? 1 : 2);
}

// The list of songs, or a result, was open at midnight.
TEST(Months, aPlayThatBeginsAfterMidnightCounts) {
  LastEvening game;
  int32_t qualifying = MusicControl::GetData(1)->MyrecordQualifyingScore();
  game.clear(1, qualifying + 1000);
  game.signInAgain();
  moveClock(game, 2h);

  GameControl::SetSelectedMusicCode(1);
  ASSERT_EQ(game.answerOf(&GameControl::StageStart), 1000);
  GameControl::SetRecord_ForClient(1, qualifying + 5, TimeControl::CurrentTimeMs(), {}, {}, {}, false);
  RecordControl::CheckMonthlyAchievementMusic();  // as the result does
  EXPECT_EQ(GameControl::GetRecord(1)->highscore, qualifying + 5);
  EXPECT_EQ(RecordControl::AchievementMusicCount(), 1);
}

TEST(Months, yearsToLookBackAt) {
  SignedInGame game;
  int now = TimeControl::CurrentTime().Year();
  EXPECT_EQ(RecordControl::GetYears().back(), std::to_string(now));
  Storage<int16_t, MyRecordData>::Open({}, [](auto& row) { return row.code; });
  EXPECT_FALSE(RecordControl::GetYears().empty());  // without a first period
}

TEST(Seasons, whichOneIsInForce) {
  SignedInGame game;
  constexpr int64_t second = 1000;
  std::vector<Shared<WorldRecordData>> rows;
  auto add = [&](int16_t season, std::optional<int64_t> start, std::optional<int64_t> end) {
    auto& row = *rows.emplace_back(std::make_shared<WorldRecordData>());
    row.code = int16_t(rows.size());
    row.seasonCode = season;
    row.timeStartAt = start;
    row.timeEndAt = end;
  };
  auto now = TimeControl::CurrentTimeMs();
  constexpr int64_t day = 24 * hour;
  add(1, now - 900 * day, now - 800 * day);  // too long ago
  add(2, now - 400 * day, now - 300 * day);
  add(2, now - 400 * day, now - 300 * day);
  add(3, now - 5 * day, now + 100 * second);
  add(4, now - 1 * day, now + 900 * second);  // the one before it goes on
  add(5, now + day, now + 2 * day);
  add(6, now - day, {});  // without an end it is never listed
  rows[3]->icon = {std::nullopt, int16_t(1), std::nullopt, int16_t(3)};
  Storage<int16_t, WorldRecordData>::Open(rows, [](auto& row) { return row.code; });
  WorldRecordControl::Open();

  EXPECT_EQ(WorldRecordControl::GetCurrentWorldRecordSeasonCode(), 3);
  EXPECT_EQ(WorldRecordControl::GetCurrentWorldRecordSeasonCode(TimeControl::CurrentTime() + 200s), 4);
  EXPECT_EQ(WorldRecordControl::GetCurrentWorldRecordSeasonCode(TimeControl::CurrentTime() - 700 * 24h), -1);
  EXPECT_EQ(WorldRecordControl::GetWorldRecordCodes(3), (std::vector<int16_t>{2, 3, 4}));
  EXPECT_EQ(WorldRecordControl::FindSaesonDataList(2).size(), 2u);
  EXPECT_EQ(WorldRecordControl::FindSeasonData(3)->RewardCount(), 2);
  EXPECT_FALSE(WorldRecordControl::FindSeasonData(3)->Icon(0));
  EXPECT_FALSE(WorldRecordControl::FindSeasonData(-1));
}
