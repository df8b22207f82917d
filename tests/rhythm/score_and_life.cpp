/*
 * Checks the rules of a play without any picture: what hits are worth, how one run of judgements
 * moves life and fever, and which card is in front. Judgements go straight into ScoreData and
 * LifeAndFever, and the totals and states are compared after each stretch. Life has to be full
 * before hits count towards fever.
 */
#include "rhythm/rules/card_turns.h"
#include "rhythm/rules/life_and_fever.h"
#include "tests/support/test.h"

namespace {

using enum DIFFICULT_MODE;
using JUDGEMENT = Note::JUDGEMENT;
using enum JUDGEMENT;

// Returns how far the shown score moved. A fever bonus isn't in it, since that is collected apart
// until it is applied.
int32_t PointsFor(ScoreData& score, JUDGEMENT judge, double raveRate = 0) {
  Note note;
  note.Judge = judge;
  int32_t before = score.CurrentScore();
  score.AddScore(note, raveRate);
  return score.CurrentScore() - before;
}

LifeAndFever StartedWith(int32_t notes, DIFFICULT_MODE mode = Hard) {
  LifeAndFever life;
  life.Start(mode, FeverTableData(notes));
  return life;
}

}  // namespace

TEST(PlayScore, whatAHitIsWorth) {
  // On Hard without card points, Perfect gives 60, SuperPerfect twice and Good half of that. Easy
  // pays 48, four fifths of Hard.
  struct Case {
    int32_t cardPoint;
    DIFFICULT_MODE mode;
    JUDGEMENT judge;
    int32_t points;
  } cases[] = {
      {0,  Hard,   SuperPerfect, 120},
      {0,  Hard,   Perfect,      60 },
      {0,  Hard,   Good,         30 },
      {0,  Hard,   Miss,         0  },
      {17, Normal, Perfect,      360},
      {0,  Easy,   Perfect,      48 },
  };
  for (auto& c : cases) {
    ScoreData score(500, 0, c.mode, 0, 0);
    ScoreData::CurrentCardPointValue = c.cardPoint;
    EXPECT_EQ(PointsFor(score, c.judge), c.points) << c.points;
  }
  // The value is static and outlives the score object, so later tests would inherit the last
  // case's points.
  ScoreData::CurrentCardPointValue = 0;
}

TEST(PlayScore, theFeversShareIsBankedLater) {
  ScoreData score(500, 2, Hard, 40, 2);
  score.NextCard(1);
  EXPECT_EQ(score.CurrentScore(), 42);
  EXPECT_EQ(PointsFor(score, Perfect, 0.26), 60);
  EXPECT_EQ(score.CurrentRaveBonus(), 16) << "15.6, half up";
  auto split = score.CalcIngameScore();
  // 40 + 2 at the start and 60 for the hit make 102; the bonus of 16 makes 118.
  EXPECT_EQ(std::tuple(split.cardScore, split.score, split.raveBonus), std::tuple(102, 118, 16));
  EXPECT_EQ(score.ApplyRaveBonus(), 15) << "cut";
  // The total is rounded from 42 + 60 + 15.6 = 117.6. Adding the returned 15 to 102 would give
  // only 117.
  EXPECT_EQ(score.CurrentScore(), 118);
  EXPECT_EQ(score.CurrentRaveBonus(), 0);
  EXPECT_EQ(score.MemberScores[0], 0);
  // The member in front is credited with 60 + 15.6, fraction kept and without the starting 42.
  EXPECT_NEAR(score.MemberScores[1], 75.6, 1e-6);
  score.Reset();
  EXPECT_EQ(score.CurrentScore(), 42);
}

TEST(PlayLife, whatAMissCosts) {
  // A miss costs 10, 20 or 30 by difficulty. Ten points of card energy take 1.5 off Hard's 30, and
  // however many there are, 1 is still lost.
  struct Case {
    DIFFICULT_MODE mode;
    int32_t energy;
    float life;
  } cases[] = {
      {Easy,   0,   90   },
      {Normal, 0,   80   },
      {Hard,   0,   70   },
      {Hard,   10,  71.5f},
      {Hard,   500, 99   }, // never less than one
  };
  for (auto& c : cases) {
    auto life = StartedWith(100, c.mode);
    life.CurrentLifeGaugeCardPoint = c.energy;
    life.Judge(Miss);
    EXPECT_FLOAT_EQ(life.CurrentLifeGauge, c.life);
    EXPECT_EQ(life.CurrentFeverState, FEVER::LifeGauge);
  }
}

TEST(PlayLife, fullThenFever) {
  auto life = StartedWith(100, Easy);
  EXPECT_EQ(life.CurrentFeverState, FEVER::Begin);
  life.Judge(Miss);
  for (int i = 0; i < 9; ++i) life.Judge(Perfect);
  life.Judge(Good);  // neither fills life
  EXPECT_EQ(life.CurrentFeverState, FEVER::LifeGauge);
  life.Judge(SuperPerfect);
  EXPECT_EQ(life.CurrentFeverState, FEVER::Begin);

  // SuperPerfect counts 2 points, Perfect 1 and Good 0. A stage of fever has to be filled within
  // ten hits, or it falls back to Begin.
  for (int i = 0; i < 5; ++i) life.Judge(SuperPerfect);  // 10 points
  EXPECT_EQ(life.CurrentFeverState, FEVER::Fever);
  EXPECT_FLOAT_EQ(float(life.CurrentRaveBonusRate), 0.1f);
  for (int i = 0; i < 9; ++i) life.Judge(Perfect);
  EXPECT_DOUBLE_EQ(life.CurrentGaugeNormalized(), 0.75);
  life.Judge(Good);  // the tenth hit, and only 9 of 12 points
  EXPECT_EQ(life.CurrentFeverState, FEVER::Begin);

  // The four stages need 10, 12, 14 and 16 points, at 2 points a hit. In the final stage another
  // 16 points empty the gauge but keep the state.
  for (int i = 0; i < 5 + 6 + 7 + 8; ++i) life.Judge(SuperPerfect);
  EXPECT_EQ(life.CurrentFeverState, FEVER::FeverFinal);
  for (int i = 0; i < 8; ++i) life.Judge(SuperPerfect);
  EXPECT_EQ(life.CurrentFeverState, FEVER::FeverFinal);
  EXPECT_EQ(life.CurrentFeverGauge, 0) << "it begins again";
}

TEST(PlayLife, onceOutItStaysOut) {
  auto life = StartedWith(500);
  // Four misses at 30 each would be 120, so life stops at 0 instead of going below.
  for (int i = 0; i < 4; ++i) life.Judge(Miss);
  EXPECT_EQ(life.CurrentLifeGauge, 0);
  for (int i = 0; i < 300; ++i) life.Judge(SuperPerfect);
  EXPECT_EQ(life.CurrentLifeGauge, 0);
}

TEST(PlayCards, takeTurns) {
  CardTurns cards;
  EXPECT_EQ(cards.FrontIndex(), -1);
  EXPECT_FALSE(cards.Find(-1));

  // The order names front, rear and waiting place. Only index 0 has a card, so index 1 is in front
  // and yet finds none.
  cards.Open({IngameCard{.Score = 5}}, {1, 0, 2});  // the group has three places, and one card
  EXPECT_EQ(std::tuple(cards.FrontIndex(), cards.RearIndex(), cards.TempIndex()), std::tuple(1, 0, 2));
  EXPECT_FALSE(cards.Find(1));
  EXPECT_EQ(cards.ImageOf(1).tier, -1);
  std::string turns;
  // With 4 measures a turn, the cards change in measures 4 and 8, which brings the front from 1
  // over 0 to 2.
  for (int measure = 0; measure < 9; ++measure) turns += cards.Turn(float(measure) + 0.5f, 4) ? '!' : '.';
  EXPECT_EQ(turns, "....!...!");
  EXPECT_EQ(cards.FrontIndex(), 2);
  cards.Restart();
  EXPECT_EQ(cards.FrontIndex(), 1);
}
