#include "foundation/event_bus.h"
#include "leagues/league_control.h"
#include "leagues/weekly/npc_control.h"
#include "music/music_control.h"
#include "tests/support/signed_in_game.h"

// The room of the weekly league: whoever the server names, and fillers.

namespace {

LeagueWeeklyInfo::Ranking rowOf(int64_t objectID, int32_t score, int64_t updatedAt = 1) {
  LeagueWeeklyInfo::Ranking row;
  row.objectID = objectID;
  row.nickname = objectID == UserControl::ObjectID() ? UserControl::Nickname() : fmt::format("Player {}", objectID);
  row.musicID = {1, 2, -1, -1, -1};
  row.score = {score - score / 3, score / 3, 0, 0, 0};
  row.updatedAt = updatedAt;
  row.leaderCard =
      LeaderCard{UserControl::Me()->leaderCard ? UserControl::Me()->leaderCard->cardID : 0, CardGrade::A, 2};
  return row;
}

void expectSeated(size_t real) {
  auto& rows = LeagueControl::RankingList();
  ASSERT_EQ(rows.size(), 20u);
  for (size_t i = 0; i < rows.size(); i++) {
    auto& row = *rows[i];
    EXPECT_EQ(row.Rank, int32_t(i));
    ASSERT_TRUE(row.User);
    if (i > 0) EXPECT_LE(row.Score, rows[i - 1]->Score);
    EXPECT_EQ(row.User->ObjectID() == -1, i >= real) << i;
    if (i < real) continue;
    EXPECT_FALSE(row.Name().empty());
    EXPECT_TRUE(ProfileControl::Find(row.ProfileCode()));
    EXPECT_GE(row.Score, int32_t(float(rows[i - 1]->Score) * 0.95f));
    EXPECT_EQ(row.Record->TotalScore(), row.Score);
    std::set<int32_t> groups;
    size_t songs = 0;
    for (auto& song : row.Record->List)
      if (song.MusicID != -1) songs++, groups.insert(MusicControl::GetData(song.MusicID)->GroupCode());
    EXPECT_EQ(groups.size(), songs);
  }
}

LeagueWeeklyInfo roomOf(std::vector<LeagueWeeklyInfo::Ranking> rows) {
  LeagueWeeklyInfo info;
  info.ranking = std::move(rows);
  return info;
}

std::vector<std::string> names() {
  std::vector<std::string> all;
  for (auto& row : LeagueControl::RankingList()) all.push_back(row->Name());
  return all;
}

}  // namespace

TEST(LeagueRoom, everyPlaceIsTaken) {
  SignedInGame game;
  for (size_t real : {1, 3, 19, 20, 25}) {
    auto info = roomOf({rowOf(UserControl::ObjectID(), 500'000)});
    for (size_t i = 1; i < real; i++) info.ranking.push_back(rowOf(int64_t(5000 + i), int32_t(100'000 * i)));
    LeagueControl::Open(info);
    expectSeated(std::min<size_t>(real, 20));
  }
}

TEST(LeagueRoom, ofEqualRowsTheEarlierThenTheNewerPlayer) {
  SignedInGame game;
  LeagueControl::Open(roomOf({rowOf(7001, 900, 5), rowOf(7002, 900, 4), rowOf(7003, 900, 5), rowOf(7004, 901, 9)}));
  std::vector<int64_t> order;
  for (int32_t rank = 0; rank < 4; rank++) order.push_back(LeagueControl::Find(rank)->User->ObjectID());
  EXPECT_EQ(order, (std::vector<int64_t>{7004, 7002, 7003, 7001}));
  EXPECT_FALSE(LeagueControl::MyRanking());  // whoever the server left out
  EXPECT_FALSE(LeagueControl::GetRanking(-1));
  EXPECT_FALSE(LeagueControl::Find(20));
}

TEST(LeagueRoom, fillersStayForTheWeek) {
  SignedInGame game;
  auto info = roomOf({rowOf(UserControl::ObjectID(), 500'000)});
  LeagueControl::Open(info);
  auto before = names();
  LeagueControl::Open(info);
  EXPECT_EQ(names(), before);
  NpcControl::SetBuilding(NpcControl::TYPE::Weekly, true);
  LeagueControl::Open(info);
  EXPECT_NE(names(), before);
}

TEST(LeagueRoom, zones) {
  using enum LeagueRankState;
  struct {
    int32_t place;
    int64_t score;
    int32_t promote, degrade;
    LeagueRankState expected;
  } const cases[] = {
      {0,  100, 5, 5, Up    },
      {4,  100, 5, 5, Up    },
      {5,  100, 5, 5, Freeze},
      {14, 100, 5, 5, Freeze},
      {15, 100, 5, 5, Down  },
      {0,  0,   5, 5, Down  }, // nobody rises without a score
      {0,  0,   5, 0, Freeze},
      {19, 100, 5, 0, Freeze},
  };
  for (auto& c : cases) EXPECT_EQ(RankStateOf(c.place, c.score, 20, c.promote, c.degrade), c.expected) << c.place;
}
