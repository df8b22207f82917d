/*
 * Checks how answers of the account server become the statistics, song contents and player records
 * that the getters return. Each test puts handlers with fixed JSON on game.server, sends a request
 * through ask(), which runs the game until the callback comes, and then reads the result. The
 * fixed answers hold the awkward cases on purpose: duplicates, absent fields, text where a number
 * is expected, and a failing call.
 */
#include "tests/support/signed_in_game.h"
#include "wallet/user_statistics.h"

using namespace UserControl;

namespace {

// The type_identity_t keeps R out of deduction, so the caller names the answer's types and may
// pass a lambda or the address of a function. If no answer comes in time, the expectation fails
// and default values are returned, so the test goes on without reading an empty optional.
template <class... R>
std::tuple<R...> ask(SignedInGame& game, std::type_identity_t<std::function<void(std::function<void(R...)>)>> request) {
  std::optional<std::tuple<R...>> got;
  request([&](R... answer) { got = {answer...}; });
  EXPECT_TRUE(game.runUntil([&] { return got.has_value(); }));
  return got.value_or(std::tuple<R...>());
}

}  // namespace

// Two entries of type 0 share the smallest endAt of 300, and "34" stands before "56". The target
// "a song" is no number and gives the code 0, while its absent value gives a count of -1. The
// target of type 2 is itself JSON, packed into a string.
TEST(Statistics, oneOfEachType) {
  SignedInGame game;
  EXPECT_EQ(WeeklyBestScoreMusicCode(), -1);
  game.server.on("Account", "getStatistics", [](auto&, auto&, auto& answer) {
    answer.result = Json::parse(R"([
        {"type": 0, "target": "12", "value": 500, "endAt": 500},
        {"type": 0, "target": "34", "value": 300, "endAt": 300},
        {"type": 0, "target": "56", "value": 300, "endAt": 300},
        {"type": 1, "target": "a song"},
        {"type": 2, "target": "{\"cardID\": 803031, \"grade\": 4}", "value": 9},
        {"type": 4, "value": 17}])");
  });
  EXPECT_EQ(std::get<0>(ask<int32_t>(game, &GetMyStatistics)), 1000);
  EXPECT_EQ(WeeklyBestScoreMusicCode(), 34);  // what ends first; of equal ones the first
  EXPECT_EQ(WeeklyMostPlayMusicCode(), 0);
  EXPECT_EQ(WeeklyMostPlayMusicCount(), -1);
  EXPECT_EQ(WeeklyVimbrelCard().cardID, 803031);
  EXPECT_EQ(MonthlyPlayCount(), 17);
  EXPECT_EQ(BestCardbook(), -1);

  // A target that can't be read as a card still stores its value of 3; the card then has the ID 0.
  ask<int32_t>(game, [](auto done) { SetStatistics(StatisticsInfoType::WeeklyVimbrel, "no card", 3, done); });
  EXPECT_EQ(WeeklyVimbrelScore(), 3);
  EXPECT_EQ(WeeklyVimbrelCard().cardID, 0);
}

// The answer holds code 1 twice, with status 1 and then 2, and the lookup goes by the 1. After the
// unlock it finds status 2, so that answer has to reach the entry which the lookup finds first.
TEST(Statistics, contentsOfSongs) {
  SignedInGame game;
  game.server.on("Account", "getUserMusicContentsStatus", [](auto&, auto&, auto& answer) {
    answer.result = Json::parse(R"([{"contentsCode": 1, "type": 1, "status": 1},
                                    {"contentsCode": 1, "type": 1, "status": 2}])");
  });
  game.server.on("Account", "unlockUserMusicContents", [](auto&, auto&, auto& answer) {
    answer.result = Json::parse(R"({"contentsCode": 1, "type": 1, "status": 2})");
  });
  ask<int32_t>(game, &GetUserMusicContentsStatus);
  EXPECT_FALSE(IsHaveMusicContent(1));  // the first of a code counts
  EXPECT_FALSE(GetMusicContentInfo(2));
  ask<int32_t>(game, [](auto done) { UnlockUserMusicContents(1, 1, done); });
  EXPECT_TRUE(IsHaveMusicContent(1));
}

// The exact match "ab" is moved to the front, while the others keep the order of the server. Case
// matters here: "AB" is no exact match and stays last.
TEST(Statistics, otherPlayers) {
  SignedInGame game;
  game.server.on("Account", "searchUser", [](auto&, auto&, auto& answer) {
    answer.result = Json::parse(R"([{"nickname": "abc"}, {"nickname": "ab"}, {"nickname": "AB"}])");
  });
  auto [code, list] = ask<int32_t, std::vector<SearchUserInfo>>(game, [](auto done) { SearchUser("ab", done); });
  std::string names;
  for (auto& user : list) names += user.nickname + " ";
  EXPECT_EQ(names, "ab abc AB ");

  auto [found, user] = ask<int32_t, std::optional<User>>(game, [](auto done) { GetUserInfo(Nickname(), done); });
  EXPECT_EQ(std::pair(found, user->objectID), std::pair(1000, ObjectID()));

  // Whoever shows a player goes on in both cases.
  game.server.fault("Game.getUserInfo", "code -5002");
  using Weekly = Shared<LeagueControl::WeeklyRanking>;
  using Arena = Shared<ArenaControl::ArenaWeeklyRanking>;
  // The callback comes on failure too, with the error code, class -1 and two empty pointers.
  // Whoever takes this answer must test the pointers before using them.
  auto [failed, leagueClass, weekly, arena] =
      ask<int32_t, int32_t, Weekly, Arena>(game, [](auto done) { GetUserInfo(int64_t(7), done); });
  EXPECT_EQ(std::tuple(failed, leagueClass, bool(weekly), bool(arena)), std::tuple(-5002, -1, false, false));
}
