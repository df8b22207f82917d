#include "ar/rules/true_or_false.h"

TrueOrFalse::TrueOrFalse(int32_t answerScore, float beginRemainTime, std::vector<Question> list, const Chance& chance)
    : AnswerScore(answerScore),
      StartTime(beginRemainTime),
      RemainTime(beginRemainTime),
      TotalQuizCount(int32_t(list.size())) {
  while (!list.empty()) {
    auto drawn = list.begin() + chance(int32_t(list.size()));
    arQuizDatas.push_back(*drawn);
    list.erase(drawn);
  }
}

bool TrueOrFalse::Dequeue() {
  if (arQuizDatas.empty()) return false;
  CurrentQuizData = arQuizDatas.front();
  arQuizDatas.pop_front();
  ++CurrentQuizIndex;
  return true;
}

void TrueOrFalse::Judge(bool isCorrect, float wrongAnswerTime) {
  if (isCorrect) {
    AddScore(AnswerScore);
    IncreaseCorrect();
  } else {
    ReduceRemainTime(wrongAnswerTime);
    IncreaseInCorrect();
  }
}
