#include "ar/korrimo/quiz/rules.h"

namespace korrimo {

std::vector<int32_t> DrawQuestions(int32_t least, int32_t below,
                                   const std::function<int32_t(int32_t, int32_t)>& chance) {
  std::vector<int32_t> drawn;
  while (std::ssize(drawn) < questionsOfGame) {
    int32_t number = chance(least, below);
    if (std::ranges::count(drawn, number) == 0) drawn.push_back(number);
  }
  return drawn;
}

std::optional<int32_t> EndingOf(int32_t goodChoices) {
  if (goodChoices < 0 || goodChoices > questionsOfGame) return {};
  return goodChoices == questionsOfGame ? 4 : goodChoices >= 7 ? 3 : goodChoices >= 4 ? 2 : 1;
}

}  // namespace korrimo
