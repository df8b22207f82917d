/*
 * Checks how rankings are ordered, how best songs are listed, who counts as the player and which
 * images a row needs. Users and rows are built by small helpers, and the ports stand between
 * Ranking and the login, the cards and the image paths.
 */
#include "data/ranking.h"

#include "net/ports.h"
#include "tests/support/test.h"

struct DownloadPath {
  std::string url;
};
class CardItem {
 public:
  int32_t group;
};

namespace {

User user(int64_t objectID, std::string nickname = "") {
  User made;
  made.objectID = objectID, made.nickname = std::move(nickname);
  return made;
}

// Without updatedAt the row has no time at all, which is not the same as time 0.
Ranking row(int32_t score, std::optional<int64_t> updatedAt, int64_t objectID) {
  Ranking made(user(objectID));
  made.Score = score;
  if (updatedAt) made.UpdatedAt = RankingTime{*updatedAt};
  return made;
}

}  // namespace

// The higher score comes first, then a missing time, then the earlier time, then the larger ID.
// Row 5 has no time, 4 and 3 share time 3, 2 has time 9, and 1 has the lowest score.
TEST(Ranking, order) {
  std::vector<Ranking> rows = {row(10, 5, 1), row(20, 9, 2), row(20, 3, 3), row(20, 3, 4), row(20, {}, 5)};
  std::ranges::sort(rows, [](auto& l, auto& r) { return Ranking::Compare(l, r) < 0; });
  std::string order;
  for (auto& r : rows) order += std::to_string(r.User->ObjectID());
  EXPECT_EQ(order, "54321");
  EXPECT_EQ(Ranking::Compare(rows[0], rows[0]), 0);
  EXPECT_EQ(Ranking::Compare(rows[4], rows[0]), 1);
}

TEST(Ranking, bestSongs) {
  Ranking ranked;
  EXPECT_FALSE(ranked.TopRecord());
  EXPECT_EQ(ranked.GetRecordScore(0), -1);
  // Songs and scores are paired by place and then sorted by score. 7 and 12 both have 900, so the
  // smaller ID leads, and the unused places with -1 go last.
  ranked.Record = RankingRecord({12, -1, 7, 3, -1}, {900, 0, 900, 500, 0});
  std::string songs;
  for (auto& info : ranked.Record->List) songs += fmt::format("{}:{} ", info.MusicID, info.Score);
  EXPECT_EQ(songs, "7:900 12:900 3:500 -1:0 -1:0 ");
  EXPECT_EQ(ranked.TopRecord()->MusicID, 7);
  EXPECT_EQ(ranked.Record->TotalScore(), 2300);
  // There are five places, 0 to 4. One outside gives -1 instead of an error.
  EXPECT_EQ(ranked.GetRecordScore(5), -1);
  EXPECT_EQ(ranked.GetRecordMusic(-1), -1);
  std::vector<RecordInfo> list = {
      {1, 5},
      {2, 9}
  };
  EXPECT_EQ(RankingRecord(list).TopRecord()->MusicID, 1);  // a given list keeps its order
}

// Login, ID and nickname must all agree, and the nickname by case too.
TEST(Ranking, isMe) {
  bool isLogined = true;
  NetPorts::IsLogined = [&] { return isLogined; };
  NetPorts::UserObjectID = [] { return int64_t(7); };
  DataPorts::UserNickname = [] { return std::string("Mina"); };
  EXPECT_TRUE(Ranking(user(7, "Mina")).IsMe());
  EXPECT_FALSE(Ranking(user(7, "mina")).IsMe());
  EXPECT_FALSE(Ranking(user(8, "Mina")).IsMe());
  EXPECT_FALSE(Ranking().IsMe());
  isLogined = false;
  EXPECT_FALSE(Ranking(user(7, "Mina")).IsMe());
}

TEST(Ranking, whatItsRowShows) {
  // Makes a port that names its path after the code. A negative code gives no path.
  auto path = [](std::string kind) {
    return [kind](int32_t code) {
      return code < 0 ? nullptr : std::make_shared<DownloadPath>(fmt::format("{}{}", kind, code));
    };
  };
  DataPorts::ToProfilePath = path("face");
  DataPorts::ToEmblemPath = path("emblem");
  // The group is the card number divided by 100, so 512 gives group 5 and with it "emblem5". 404
  // plays the unknown card.
  DataPorts::MakeCardItem = [](const LeaderCard& card) {
    return card.cardID == 404 ? nullptr : std::make_shared<CardItem>(card.cardID / 100);
  };
  DataPorts::CardGroupCode = [](const CardItem& card) { return card.group; };
  DataPorts::AddSmallCardImages = [](const CardItem&, DataPorts::DownloadPaths& paths) {
    paths.push_back(std::make_shared<DownloadPath>("card"));
  };
  auto shown = [](const Ranking& row) {
    DataPorts::DownloadPaths paths;
    row.ExtractPath(paths);
    std::string all;
    for (auto& p : paths) all += p->url + " ";
    return all;
  };

  User player = user(1);
  Ranking row(player);
  // A user without a profile picture or card adds no paths.
  EXPECT_EQ(shown(row), "");
  player.profileCode = 3;
  player.leaderCard = {.cardID = 512};
  row.UpdateUser(player);
  EXPECT_EQ(shown(row), "face3 emblem5 card ");
  player.leaderCard = {.cardID = 404};  // unknown: the former card stays
  row.UpdateUser(player);
  EXPECT_EQ(row.GetEmblemGroupCode(), 5);
  row.User->ArenaSetData(player);
  // The arena data never had a known card before, so there is no former group to keep.
  EXPECT_EQ(row.User->ArenaEmblemGroupCode(), -1);
  EXPECT_EQ(shown(Ranking()), "");
}
