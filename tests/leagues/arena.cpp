#include "leagues/arena/arena_assists.h"
#include "leagues/arena/arena_control.h"
#include "leagues/arena/arena_tables.h"
#include "leagues/arena/screens/arena_ranking_popups.h"
#include "leagues/arena/screens/arena_view.h"
#include "leagues/weekly/league_control.h"
#include "stage/game_control.h"
#include "tests/support/signed_in_game.h"
#include "tools/tours/arena_tables.h"

// The arena, which no flow of the game opens: its answers are made by hand.

namespace {

using namespace std::chrono_literals;
using Rows = ArenaControl::Rows;

constexpr auto highest = LeagueWeeklyClass::CLASS_M3;
constexpr int64_t me = 0;  // in place of the player's number

template <class Row>
Row rowOf(int64_t objectID, int32_t score) {
  Row row;
  row.objectID = objectID == me ? UserControl::ObjectID() : objectID;
  row.nickname = objectID == me ? UserControl::Nickname() : fmt::format("Player {}", objectID);
  if constexpr (requires { row.totalScore; })
    row.totalScore = score;
  else
    row.score[0] = score;
  return row;
}

template <class Row>
std::string ranksOf(const std::vector<Shared<Row>>& rows) {
  std::vector<std::string> ranks;
  for (auto& row : rows) ranks.push_back(fmt::format("{}{}", row->Rank, row->IsMe() ? "!" : ""));
  return fmt::format("{}", fmt::join(ranks, " "));
}

int64_t toMs(DateTime time) { return (time - DateTime(1970, 1, 1, 9, 0, 0)) / 1ms; }

ArenaInfoData arenaOf(int16_t code, std::optional<TimeSpan> begin, std::optional<TimeSpan> end,
                      LeagueWeeklyClass entry = highest) {
  ArenaInfoData arena;
  arena.code = code;
  arena.entryLeague = int16_t(entry);
  auto now = TimeControl::CurrentTime();
  if (begin) arena.arenaStartTime = toMs(now + *begin);
  if (end) arena.arenaEndTime = toMs(now + *end);
  return arena;
}

struct ArenaGame : SignedInGame {
  ~ArenaGame() {
    ArenaControl::Close();
    ArenaControl::State() = {};
  }
};

}  // namespace

TEST(Arena, ranksCountFromThePlayersOwn) {
  ArenaGame game;
  struct {
    std::vector<int64_t> listed;  // behind the first place, the best first
    int32_t myRank;
    const char *ranks, *found;  // of the list; and of Find(0)
  } const cases[] = {
      {{},                 0,  "",          ""           },
      {{7001},             0,  "0",         "Player 9000"},
      {{7001, me, 7003},   0,  "1 2! 3",    "Player 9000"},
      {{7001, me, 7003},   40, "39 40! 41", "Player 9000"},
      {{7001, 7002, 7003}, 40, "0 1 2",     "Player 9000"},
  };
  ArenaControl::Open();
  for (auto& c : cases) {
    ArenaWeeklyInfo info;
    info.rankingTop1 = rowOf<ArenaWeeklyInfo::Ranking>(9000, 9'000'000);
    info.myRank = c.myRank;
    int32_t score = 8'000'000;
    for (int64_t id : c.listed) info.ranking.push_back(rowOf<ArenaWeeklyInfo::Ranking>(id, score -= 1000));
    std::ranges::reverse(info.ranking);
    ArenaControl::SetArenaRankingItem(info);
    EXPECT_EQ(ranksOf(ArenaControl::State().RankingList), c.ranks);
    EXPECT_EQ(ArenaControl::State().AllRankingList.size(), c.listed.size() + 1);
    auto first = ArenaControl::Find(0);
    EXPECT_EQ(first ? first->Name() : "", c.found);
  }
  EXPECT_TRUE(ArenaControl::MyRanking()) << "who isn't listed keeps his row";
  EXPECT_EQ(ArenaControl::GetRankingIndexByObjectID(7002), 1);
  EXPECT_EQ(ArenaControl::GetRankingObjectID(9000), ArenaControl::State().RankingFirst);
  EXPECT_FALSE(ArenaControl::GetRankingObjectID(-1));
  ArenaControl::Close();
  EXPECT_FALSE(ArenaControl::Find(0));
  EXPECT_FALSE(ArenaControl::GetRanking(0));
}

TEST(Arena, ranksAtItsEnd) {
  ArenaGame game;
  struct {
    std::vector<int64_t> top, others;
    int32_t myRank;
    const char* ranks;
  } const cases[] = {
      {{1001, me, 1003},   {7001, 7002},           1,  "0 1! 2 3 4"      },
      {{1001, 1002, 1003}, {7001, 7002, me, 7004}, 10, "0 1 2 8 9 10! 11"},
      {{1001, 1002, 1003}, {7001, 7002},           10, "0 1 2 0 1"       },
      {{1001},             {},                     0,  "0"               },
  };
  for (auto& c : cases) {
    ArenaLeagueReward reply;
    reply.myRank = c.myRank;
    int32_t score = 9'000'000;
    for (int64_t id : c.top) reply.rankingTop3.push_back(rowOf<ArenaLeagueReward::Ranking>(id, score -= 1000));
    for (int64_t id : c.others) reply.ranking.push_back(rowOf<ArenaLeagueReward::Ranking>(id, score -= 1000));
    ArenaControl::Reward reward(reply);
    EXPECT_EQ(ranksOf(reward.RankingList), c.ranks);
    EXPECT_EQ(reward.MyRanking != nullptr, std::string_view(c.ranks).find('!') != std::string_view::npos);
  }
}

TEST(Arena, orderOfRowsAndSongs) {
  ArenaWeeklyInfo::Ranking row;
  row.musicID = {7, -1, 3, -1, 9, -1, -1, -1};
  row.score = {500, 0, 500, 0, 900, 0, 0, 0};
  ArenaControl::ArenaWeeklyRanking songs(row, -1);
  std::vector<int16_t> order;
  for (int32_t i = 0; i <= 8; i++) order.push_back(songs.GetRecordMusic(i));
  EXPECT_EQ(order, (std::vector<int16_t>{9, 3, 7, -1, -1, -1, -1, -1, -1}));
  EXPECT_EQ(songs.Score, 1900);

  struct {
    int32_t score;
    int64_t updatedAt, sortId;
  } const sorted[] = {
      {9, 5, 5},
      {8, 3, 9},
      {8, 4, 1},
      {8, 4, 2},
      {7, 0, 0},
  };
  std::vector<ArenaControl::ArenaWeeklyRanking> rows;
  for (auto& [score, updatedAt, sortId] : sorted) {
    row.score = {score};
    row.updatedAt = updatedAt;
    row.sortId = sortId;
    rows.emplace_back(row, 0);
  }
  for (size_t i = 0; i < rows.size(); i++)
    for (size_t j = 0; j < rows.size(); j++)
      EXPECT_EQ(ArenaControl::ArenaRanking::Compare(rows[i], rows[j]), i < j ? -1 : i > j ? 1 : 0) << i << j;
}

TEST(Arena, whatItsTablesSay) {
  ArenaGame game;
  auto now = TimeControl::CurrentTime();
  EXPECT_FALSE(ArenaInfoControl::FindArenaData(highest));  // while they are closed
  EXPECT_EQ(ArenaInfoControl::FindNextArenaTime(highest, now), DateLast);
  ArenaRewardData first, second, open;
  first.gradeMax = 1;
  second.code = 1, second.gradeMin = 1, second.gradeMax = 10;
  open.code = 2, open.gradeMin = 10;
  ArenaTables tables({arenaOf(0, {}, 1h), arenaOf(1, -1h, 1h), arenaOf(2, 72h, 96h), arenaOf(3, 24h, 48h),
                      arenaOf(4, -1h, {}), arenaOf(5, -1h, 1h, LeagueWeeklyClass::CLASS_M2)},
                     {first, second, open});
  auto codeAt = [&](DateTime time) {
    auto arena = ArenaInfoControl::FindArenaDataOpen(highest, time);
    return arena ? arena->Code() : -1;
  };
  auto begin = ArenaInfoControl::Find(3)->ArenaStartTime(), end = ArenaInfoControl::Find(3)->ArenaEndTime();
  EXPECT_EQ(codeAt(now), 0);  // without a beginning it has always been open
  EXPECT_EQ(codeAt(begin), 3);
  EXPECT_EQ(codeAt(begin - 1ms), -1);
  EXPECT_EQ(codeAt(end), -1);
  EXPECT_EQ(ArenaInfoControl::FindArenaData(highest)->Code(), 4);
  EXPECT_FALSE(ArenaInfoControl::FindArenaData({}));
  EXPECT_EQ(ArenaInfoControl::FindNextArenaTime(highest, now), begin);
  std::string rewards;
  for (int32_t rank : {-1, 0, 1, 9, 10, 5000})
    rewards += std::to_string(ArenaRewardControl::FindDetailInfo(rank)->Code());
  EXPECT_EQ(rewards, "001122");
}

TEST(Arena, whoMayEnter) {
  ArenaGame game;
  auto& state = ArenaControl::State();
  struct Case {
    bool runs;
    TimeSpan left;
    bool hasPlayed, isAvailable;
    int32_t score, code;
  } const cases[] = {
      {false, 2h,    true,  true,  0,       -14015},
      {true,  29min, true,  true,  0,       -14006},
      {true,  31min, false, true,  0,       -14002},
      {true,  31min, true,  true,  0,       1000  },
      {true,  2h,    true,  false, 100'000, -14009},
      {true,  2h,    true,  false, 120'000, -14002},
  };
  for (auto& c : cases) {
    ArenaTables tables({arenaOf(0, c.runs ? -1h : 1h, 24h)}, {});
    state.EndTime = TimeControl::CurrentTime() + c.left;
    state.LastLeagueWeeklyClass = c.hasPlayed ? std::optional(highest) : std::nullopt;
    state.IsAvailableJoinArena = c.isAvailable;
    state.LastLeagueWeeklyTotalScore = c.score;
    state.ArenaAverageScore = {
        {int32_t(LeagueControl::LeagueClass()), 120'000}
    };
    int told = 0;
    ArenaJoinAssist::Open([&](bool okBtn, int32_t code, auto arena) {
      EXPECT_FALSE(okBtn || arena);
      EXPECT_EQ(code, c.code);
      told++;
    });
    EXPECT_EQ(told, 1);
  }
}

// The way in with its fee: what the player is told, and what he has paid.
TEST(Arena, theFee) {
  constexpr auto diamond = int16_t(PaymentCategory::FREE_DIAMOND), points = int16_t(PaymentCategory::FREE_RHYTHM_POINT),
                 coin = int16_t(PaymentCategory::FREE_QUARVCOIN), none = int16_t(PaymentCategory::PROFILE);
  struct {
    int16_t payment;
    int32_t value;
    const char* fault;
    int32_t told;  // 0: nothing
    int32_t paid;
    std::string_view popup;  // that is open afterwards
  } const cases[] = {
      {diamond, 50,         "",            1000, 50, ""                 },
      {none,    0,          "",            1000, 0,  ""                 },
      {none,    1,          "",            0,    0,  ""                 },
      {coin,    1'000'000,  "",            0,    0,  ""                 },
      {points,  90'000'000, "",            0,    0,  "Popup_Notice_2Btn"},
      {diamond, 50,         "code -14006", 0,    0,  ""                 },
  };
  for (auto& c : cases) {
    ArenaGame game;
    auto arena = arenaOf(0, -1h, 24h);
    arena.payment = {c.payment, none};
    arena.entryFeeValue = {c.value, 0};
    ArenaTables tables({arena}, {});
    auto& state = ArenaControl::State();
    state.EndTime = TimeControl::CurrentTime() + 24h;
    state.LastLeagueWeeklyClass = highest;
    state.IsAvailableJoinArena = true;
    LeagueWeeklyInfo info;
    info.leagueClass = highest;
    LeagueControl::Open(info);
    UserControl::SetPaidDiamond(500);
    int32_t told = 0, before = UserControl::Diamond();
    ArenaJoinAssist::Open([&](auto&&...) { told = -1; });
    EXPECT_EQ(told, -1);  // only whether he may enter
    if (*c.fault) game.server.fault("Arena.enterArena", c.fault);
    ArenaJoinAssist::OpenArenaJoinPopup([&](bool, int32_t code, auto) { told = code; });
    told = 0;
    game.tapOn("Popup_Arena_Join/btnOk");
    game.run(1);
    EXPECT_EQ(told, c.told) << c.payment << " " << c.value << c.fault;
    EXPECT_EQ(before - UserControl::Diamond(), c.paid);
    EXPECT_EQ(Popup::Focused() ? Popup::Focused()->object()->name : "", c.popup);
    EXPECT_FALSE(LoadingIndicator::IsActive());
  }
}

TEST(Arena, theDailyMic) {
  auto at = [](int month, int day, int hour) { return DateTime(2024, month, day, hour, 0, 0); };
  struct {
    DateTime now, taken, end;
    bool waits;
  } const cases[] = {
      {at(5, 10, 0), at(5, 9,  23), at(5, 12, 0), true },
      {at(5, 10, 9), at(5, 10, 1),  at(5, 12, 0), false},
      {at(2, 1,  0), at(1, 31, 9),  at(2, 3,  0), true }, // the next month has smaller days
      {at(5, 12, 0), at(5, 9,  0),  at(5, 12, 0), false},
  };
  for (auto& c : cases) EXPECT_EQ(IsMicWaiting(c.now, c.taken, c.end), c.waits) << c.now.ToString();
}

TEST(Arena, forWhichLeague) {
  ArenaGame game;
  for (auto [ending, mode] : {
           std::pair("BtnOk", GameControl::LEAGUE_TYPE::Arena),
           {"btnX", GameControl::LEAGUE_TYPE::Weekly},
           {"back", GameControl::LEAGUE_TYPE::Weekly}
  }) {
    auto params = std::make_shared<ArenaSelectMusicPopup::Params>();
    params->buttonNames = {"Arena", "Standard"};
    params->btnOkText = "OK";
    auto popup = ViewControl::OpenPopup("Custom/Popup_Arena_SelectMusic", params);
    game.run(0.3);
    EXPECT_FALSE(popup->btnOk.Interactable());
    game.tapOn("Popup_Arena_SelectMusic/ArenaSelect");
    EXPECT_EQ(GameControl::LeagueMode, GameControl::LEAGUE_TYPE::Arena);
    ending == std::string("back") ? game.back() : game.tapOn(fmt::format("Popup_Arena_SelectMusic/{}", ending));
    game.run(0.3);
    EXPECT_EQ(GameControl::LeagueMode, mode) << ending;
  }
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
}

TEST(Arena, isNeverAskedFor) {
  SignedInGame game;
  int32_t rank = 0, data = 0;
  ArenaControl::GetRank([&](int32_t result) { rank = result; });
  ArenaControl::GetArenaData([&](int32_t result) { data = result; });
  EXPECT_EQ(std::pair(rank, data), std::pair(1000, 1000));
  ArenaControl::EnterArena(
      [&](bool isSucceed, int32_t result) { EXPECT_EQ(std::pair(isSucceed, result), std::pair(false, -14002)); });
  EXPECT_EQ(ArenaControl::GetArenaName(highest), "Masters arena");
  EXPECT_EQ(ArenaControl::GetArenaName(LeagueWeeklyClass::CLASS_M2), "ERROR : 이름 로케일 추가 필요 arena");
  EXPECT_FALSE(ArenaControl::HasArenaAverageScoreData(highest));
  EXPECT_TRUE(ArenaControl::IsReward(TimeControl::CurrentTime()));
  game.run(1);
  for (auto& request : game.server.log()) EXPECT_FALSE(request.what.starts_with("Arena.")) << request.what;
}
