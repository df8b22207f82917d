#pragma once
#include "rhythm/note.h"

enum class DIFFICULT_MODE : int32_t { Easy, Normal, Hard };

// The score of one play, built note by note.
class ScoreData {
 public:
  // --- Settings.
  static inline int32_t CardBalanceValue = 3;      // base added to the card point
  static inline int32_t NoteBalanceValue = 10000;  // what all notes of a chart give for each point of that sum
  static inline double DifficultyBonusEasy = 0.8f, DifficultyBonusNormal = 0.9f, DifficultyBonusHard = 1.0f;
  static inline double JudgementScoreMiss = 0, JudgementScoreGood = 0.5, JudgementScorePerfect = 1,
                       JudgementScoreSuperPerfect = 2;
  static double DifficultyBonus(DIFFICULT_MODE);

  // --- Shared by all plays.
  static inline std::array<double, 4> JudgementScoreRate{0, 0.5, 1, 2};  // taken over when the play view is made
  static inline int32_t CurrentCardPointValue = 0;                       // of the card in front

  ScoreData(int32_t noteCount, int32_t memberCount, DIFFICULT_MODE, int32_t startGradeBonus, int32_t extraThemeBonus);

  void Reset();
  void NextCard(int32_t member) { SelectedMember = member; }
  void AddScore(Note&, double raveBonusRate);
  int32_t ApplyRaveBonus();  // banks what the fever has earned, and gives it
  void AddCollectNote() { ++collectNoteCount_; }

  // --- What the screen shows: half up.
  int32_t CurrentScore() const { return Rounded(currentScore_); }
  int32_t CurrentRaveBonus() const { return Rounded(currentRaveBonus_); }
  int32_t CurrentBonusScore() const { return Rounded(bonusScore_); }
  int32_t CurrentCardBonus() const { return Rounded(currentCardBonus_); }  // of the last hit; 0 after a miss
  int32_t CollectNoteCount() const { return collectNoteCount_; }

  struct Split {
    int32_t cardScore = 0, score = 0, raveBonus = 0;  // the score is the sum of the others
  };
  Split CalcIngameScore() const;

  double CalcNoteScore() const;
  double CalcJudgeScore(double noteScore, Note::JUDGEMENT) const;
  double CalcRaveScore(double noteScore, Note::JUDGEMENT, double raveBonusRate) const;

  int32_t NoteCount = 0;
  std::vector<double> MemberScores;  // earned while that card of the group was in front
  int32_t SelectedMember = 0;        // the card in front; -1: none
  double SelectedDifficultyBonus = 1;
  int32_t StartGradeBonus = 0;
  static inline bool TestCardSytemValue = false;  // for development: each play starts with this card point
  static inline int32_t TestCardPoint = 50;

 private:
  double noteCountInv_ = 0, addScoreRate_ = 0;
  double currentPlainScore_ = 0, currentRealScore_ = 0, currentScore_ = 0, currentRaveBonus_ = 0, bonusScore_ = 0,
         currentCardBonus_ = 0;
  int32_t collectNoteCount_ = 0;
  static int32_t Rounded(double value) { return int32_t(value + 0.5); }
};
