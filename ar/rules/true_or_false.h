#pragma once
#include "ar/ar_quiz_control.h"

// One game of the true-or-false quiz: each question once, in an order of chance.
struct TrueOrFalse {
  using Question = ARQuizControl::Data;
  using Chance = std::function<int32_t(int32_t below)>;  // a number from 0 on

  TrueOrFalse() = default;
  TrueOrFalse(int32_t answerScore, float beginRemainTime, std::vector<Question>, const Chance&);

  std::deque<Question> arQuizDatas;  // still to be asked
  int32_t AnswerScore = 0;           // for each right answer
  float StartTime = 0, RemainTime = 0;
  int32_t Score = 0, Correct = 0, InCorrect = 0;
  std::optional<Question> CurrentQuizData;
  int32_t CurrentQuizIndex = 0, TotalQuizCount = 0;  // from 1 on

  bool Dequeue();  // the next question; false: there is none, and nothing changes
  bool IsRight(bool answer) const { return CurrentQuizData && CurrentQuizData->Answer() == answer; }
  void Judge(bool isCorrect, float wrongAnswerTime);  // a wrong answer costs time, never points

  void AddScore(int32_t score) { Score = std::max(Score + score, 0); }
  void IncreaseCorrect() { ++Correct; }
  void IncreaseInCorrect() { ++InCorrect; }
  void ReduceRemainTime(float amount) { RemainTime -= amount; }
};
