#include "music/favorite_control.h"
#include "music/record_control.h"
#include "music/rules/ranking.h"
#include "tests/stage/songs.h"
#include "tests/support/random_json.h"
#include "tests/support/signed_in_game.h"
#include "wallet/player_choices.h"

// What no server should send about songs: the game keeps what it can use, and goes on.

namespace {

// Everything that screens ask a song.
void Use(const Song& song) {
  song.CheckAnniversary();
  song.AnniversaryPeriod();
  song.Composers();
  song.MusicType();
  song.PriorMusic();
  song.Link();
  song.IsInstalledAll();
  song.ImagePath();
  song.SoundPreviewDownloadPath();
}

}  // namespace

TEST(RandomInput, songTables) {
  RandomJson random({"isLocked", "linkedMusic", "priorMusic", "composer", "album", "albumBgColor", "displayStartAt",
                     "orderIndex", "groupData", "releaseDate", "musicType", "artistCode", "localeName", "code"});
  size_t listed = 0;
  for (int table = 0; table < 40; ++table) {
    std::vector<MusicData> rows;
    for (int16_t code = 0; code < 30; ++code) {
      MusicData row;
      try {
        row = fromJson<MusicData>(random.object());
      } catch (const std::exception&) {
        continue;  // a table with such a row isn't taken
      }
      row.code = code;
      row.group = random.below(3);
      rows.push_back(row);
    }
    Songs songs(rows, {aGroup(0), aGroup(1)});
    for (int32_t sorting = 0; sorting < 160; sorting = sorting == 5 ? 100 : sorting + 1) {
      LoginControl::MusicSorting.Set(sorting);
      MusicControl::SortDisplayList();
    }
    for (auto& song : MusicControl::Map()) Use(*song);
    LoginControl::MusicSorting.Set(0);
    MusicControl::UpdateDisplayList();
    listed += MusicControl::DisplayList().size();
  }
  EXPECT_GT(listed, 0);
}

TEST(RandomInput, rankingFiles) {
  RandomJson random({"objectID", "nickname", "profileCode", "leaderCard", "cards", "highscore", "updatedAt"});
  User me;
  me.objectID = 7;
  Record record;
  record.worldRecordHighscore = 1000;
  record.seasonCode = 1;
  size_t read = 0;
  for (int i = 0; i < 500; ++i) {
    MusicRankingControl::Data data;
    try {
      data.Raw.ranking = fromJson<std::vector<MusicRank::Item>>(random.list());
    } catch (const std::exception&) {
      continue;  // counts as no file
    }
    ++read;
    Rebuild(data, me.objectID);
    MergeMine(data, me, record, 1);
    ASSERT_TRUE(data.MyRanking);
  }
  EXPECT_GT(read, 100);
}

TEST(RandomInput, favouritesAndRecords) {
  SignedInGame game;
  RandomJson random({"favoriteMusics", "favoriteGroups", "playCount", "oftenPlayMusics", "worldFavoriteCount", "code",
                     "count", "date", "score", "myRecordList", "rank", "achievementCount", "musicPlayCount"});
  auto sends = [&](const char* method) {
    game.server.on("Game", method, [&random](auto&, auto&, auto& answer) {
      answer.result = random.below(4) ? random.object() : random.value();
      if (random.below(2) && answer.result.template as<Json::Object>()) answer.result["myRecordList"] = random.list();
    });
  };
  sends("getFavorites");
  sends("getMyRecords");
  sends("getMyWorldRecords");
  int16_t song = MusicControl::Map().front()->Code();
  for (int i = 0; i < 60; ++i) {
    // Each answers, with whatever code.
    EXPECT_NE(game.answerOf([](auto done) { FavoriteControl::GetFavoriteDatas(done); }), 0);
    MusicControl::UpdateFavorite();
    MusicControl::UpdatePlayCount();
    MusicControl::UpdateDisplayList();
    EXPECT_NE(game.answerOf([=](auto done) { RecordControl::GetMyRecords(done, song, "2024"); }), 0);
    EXPECT_EQ(RecordControl::myRecords().size(), 12);
    EXPECT_NE(game.answerOf([=](auto done) {
      RecordControl::GetMyWorldRecords([done](int32_t result, auto&) { done(result); }, song, 1);
    }),
              0);
  }
}
