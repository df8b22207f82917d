/*
 * Keeps the score of a play as fractions and rounds when it is read. The constructor fixes the
 * share of a note and the league rate; AddScore then feeds several totals at once. The plain and
 * current totals take the judgement's points, while the surplus from fever and league waits in
 * currentRaveBonus_ until ApplyRaveBonus moves it over.
 */
#include "rhythm/score_data.h"

#include "data/common_control.h"
#include "data/ports.h"
#include "rhythm/ports.h"

namespace {

const ConfiguredSetting settings[] = {
    {"ScoreData.CardBalanceValue",            &ScoreData::CardBalanceValue          },
    {"ScoreData.NoteBalanceValue",            &ScoreData::NoteBalanceValue          },
    {"ScoreData.DifficultyBonusEasy",         &ScoreData::DifficultyBonusEasy       },
    {"ScoreData.DifficultyBonusNormal",       &ScoreData::DifficultyBonusNormal     },
    {"ScoreData.DifficultyBonusHard",         &ScoreData::DifficultyBonusHard       },
    {"IngameView.JudgementScoreMiss",         &ScoreData::JudgementScoreMiss        },
    {"IngameView.JudgementScoreGood",         &ScoreData::JudgementScoreGood        },
    {"IngameView.JudgementScorePerfect",      &ScoreData::JudgementScorePerfect     },
    {"IngameView.JudgementScoreSuperPerfect", &ScoreData::JudgementScoreSuperPerfect},
};

double LeagueAddScoreRate() {
  if (!RhythmPorts::IsVimbrelLeague()) return 0;
  // Day 1 maps to the first code, so the codes of the days must follow one another. A value of 10
  // becomes a rate of 0.1.
  auto code = CommonCodes(int32_t(CommonCodes::STARLEAGUE_ADD_SCORE_DAY1) + RhythmPorts::VimbrelLeagueDay() - 1);
  return CommonControl::GetValue(code, 0) / 100.0;
}

}  // namespace

double ScoreData::DifficultyBonus(DIFFICULT_MODE mode) {
  if (mode == DIFFICULT_MODE::Hard) return DifficultyBonusHard;
  return mode == DIFFICULT_MODE::Normal ? DifficultyBonusNormal : DifficultyBonusEasy;
}

ScoreData::ScoreData(int32_t noteCount, int32_t memberCount, DIFFICULT_MODE difficulty, int32_t startGradeBonus,
                     int32_t extraThemeBonus)
    : NoteCount(noteCount),
      MemberScores(size_t(std::max(memberCount, 0))),
      SelectedDifficultyBonus(DifficultyBonus(difficulty)),
      noteCountInv_(noteCount > 0 ? 1.0 / noteCount : 0),
      addScoreRate_(LeagueAddScoreRate()) {
  int32_t leagueBonus = roundEven(addScoreRate_ * startGradeBonus);
  bonusScore_ = leagueBonus;
  // Reset starts the totals from this sum, so it has to be complete before the call.
  StartGradeBonus = startGradeBonus + extraThemeBonus + leagueBonus;
  Reset();
}

void ScoreData::Reset() {
  currentPlainScore_ = currentRealScore_ = currentScore_ = StartGradeBonus;
  currentRaveBonus_ = currentCardBonus_ = 0;
  collectNoteCount_ = 0;
  std::ranges::fill(MemberScores, 0);
}

double ScoreData::CalcNoteScore() const {
  // With 100 notes, a balance of 10000, a base of 3 and a card point of 7, a note is worth 1000.
  return noteCountInv_ * NoteBalanceValue * (CardBalanceValue + CurrentCardPointValue);
}
double ScoreData::CalcJudgeScore(double noteScore, Note::JUDGEMENT judge) const {
  return JudgementScoreRate[size_t(judge)] * noteScore * SelectedDifficultyBonus * (1 + addScoreRate_);
}
double ScoreData::CalcRaveScore(double noteScore, Note::JUDGEMENT judge, double raveBonusRate) const {
  return SelectedDifficultyBonus * (JudgementScoreRate[size_t(judge)] + raveBonusRate) * noteScore;
}

void ScoreData::AddScore(Note& note, double raveBonusRate) {
  // A miss leaves the totals and note.Score as they were, and clears just the display of the last
  // hit.
  if (note.Judge == Note::JUDGEMENT::Miss) {
    currentCardBonus_ = 0;
    return;
  }
  double noteScore = CalcNoteScore();
  double judgeScore = CalcJudgeScore(noteScore, note.Judge);
  double raveScore = CalcRaveScore(noteScore, note.Judge, raveBonusRate);
  // A Perfect worth 1000 on Hard, with a fever rate of 0.2 and no league, gives 1200 here: 1000
  // count now and 200 wait as surplus.
  double leagueScore = raveScore * (1 + addScoreRate_);
  currentPlainScore_ += judgeScore;
  currentScore_ += judgeScore;
  currentRealScore_ += leagueScore;
  // In a music battle no surplus is collected, so ApplyRaveBonus has nothing to move.
  if (!RhythmPorts::IsMusicBattle()) currentRaveBonus_ += leagueScore - judgeScore;
  currentCardBonus_ = judgeScore;
  bonusScore_ += raveScore * addScoreRate_;
  note.Score = int32_t(judgeScore);
  // A SelectedMember of -1 turns into a huge index and fails this test, so the points go to no
  // member.
  if (size_t(SelectedMember) < MemberScores.size()) MemberScores[size_t(SelectedMember)] += leagueScore;
}

int32_t ScoreData::ApplyRaveBonus() {
  // Taking the surplus and zeroing it in one step keeps a second call from adding it twice.
  double banked = std::exchange(currentRaveBonus_, 0);
  currentScore_ += banked;
  currentRealScore_ = currentScore_;
  return int32_t(banked);
}

ScoreData::Split ScoreData::CalcIngameScore() const {
  // The bonus is the difference of two rounded numbers, so the parts shown add up exactly;
  // rounding it separately could be off by one.
  int32_t card = Rounded(currentPlainScore_), all = Rounded(currentScore_ + currentRaveBonus_);
  return {card, all, all - card};
}
