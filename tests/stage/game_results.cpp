#include "stage/game_results.h"

#include "rhythm/ingame_view.h"
#include "tests/stage/songs.h"

using namespace GameControl;

namespace {

// A play of song 1 that has ended, without its screen.
struct EndedPlay : Songs {
  Ref<IngameView> view = Object::create("play")->add<IngameView>();

  EndedPlay() : Songs({song()}) {
    SetSelectedMusicCode(1);
    SetSelectedDifficult(Difficult::NORMAL);
    SelectedRehearsal.Set(Rehearsal::STANDARD);
    AnniversaryBonusValue = 0;
    view->PlayNoteCount = 100;
    view->JudgementCount = {10, 0, 0, 90};
    view->Score = std::make_shared<ScoreData>(100, 0, DIFFICULT_MODE::Normal, 999, 0);
  }
  ~EndedPlay() {
    AnniversaryBonusValue = 0;
    CloseResults();
  }
  const Results& write() {
    WriteResultData(*view, true, false);
    return *ResultsInstance();
  }
  static MusicData song() {
    auto song = aSong(1);
    song.threeStarMaxMiss = 5;
    song.twoStarMaxMiss = 15;
    song.oneStarMaxMiss = 30;
    return song;
  }
};

}  // namespace

TEST(GameResults, anniversariesAddToTheScore) {
  EndedPlay game;
  AnniversaryBonusValue = 10;
  auto& r = game.write();
  EXPECT_EQ(r.AnniversaryBonusScore, 99);
  EXPECT_EQ(r.bonusScore, 99);
  EXPECT_EQ(r.TotalScore, 1098);
}

TEST(GameResults, starsAndGrades) {
  struct Case {
    const char* name;
    int32_t misses;
    Rehearsal rehearsal;
    int32_t stars;
    std::optional<ScoreGrade> grade;
  } cases[] = {
      {"no miss",     0,  Rehearsal::STANDARD,  3, ScoreGrade::NORMAL_THREE_STAR},
      {"some",        10, Rehearsal::STANDARD,  2, ScoreGrade::NORMAL_TWO_STAR  },
      {"too many",    31, Rehearsal::STANDARD,  0, {}                           },
      {"a rehearsal", 31, Rehearsal::REHEARSAL, 3, {}                           },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    EndedPlay game;
    SelectedRehearsal.Set(c.rehearsal);
    game.view->JudgementCount = {c.misses, 0, 0, 100 - c.misses};
    auto& r = game.write();
    bool isRehearsal = c.rehearsal == Rehearsal::REHEARSAL;
    EXPECT_EQ(r.StarCount, c.stars);
    EXPECT_EQ(r.IsNewRecord, !isRehearsal);
    EXPECT_EQ(r.GameMoney > 0, !isRehearsal);
    auto record = GetRecord(1);
    EXPECT_EQ(bool(record), !isRehearsal);
    if (record) EXPECT_EQ(record->normalScoreGrade, c.grade);
  }
}

TEST(GameResults, lostPlaysInARow) {
  EndedPlay game;
  for (int count : {1, 2, 3}) {
    StageFailed(1, Difficult::HARD);
    EXPECT_EQ(GetStageFailedCount(1, Difficult::HARD), count);
  }
  EXPECT_EQ(GetStageFailedCount(1, Difficult::EASY), 0);
  game.cleared(1, Difficult::HARD);
  StageFailed(1, Difficult::HARD);
  EXPECT_EQ(GetStageFailedCount(1, Difficult::HARD), 0);
}

TEST(GameResults, theStoredCopy) {
  EndedPlay game;
  game.write();
  Card card;
  card.objectID = 77;
  card.level = 3;
  auto results = ResultsInstance();
  results->LeaderCard = std::make_shared<CardItem>(card);
  results->CardScoresWithScore = {
      {5, nullptr, results->LeaderCard},
      {4, nullptr, nullptr            }
  };
  SaveResults();
  CloseResults();
  LoadResults();
  auto& copy = *ResultsInstance();
  EXPECT_EQ(copy.TotalScore, 999);
  EXPECT_EQ(copy.SPerfectCount, 90);
  EXPECT_EQ(copy.LeaderCard->Level(), 3);
  ASSERT_EQ(copy.CardScoresWithScore.size(), 2u);
  EXPECT_EQ(copy.ToJsonCardScore(), R"([{"o":77,"s":5}])");

  UserControl::Prefs::SetString("fdrlcwys", "{\"TotalScore\":");
  LoadResults();
  EXPECT_FALSE(ResultsInstance());
}
