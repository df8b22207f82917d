#pragma once
#include "engine/engine.h"

// The rules of the balance game.
namespace korrimo {

constexpr int32_t questionsOfMember = 43, questionsOfGame = 10;

// Which questions a game asks: distinct numbers in [least, below). `chance` gives a number in that range.
std::vector<int32_t> DrawQuestions(int32_t least, int32_t below,
                                   const std::function<int32_t(int32_t least, int32_t below)>& chance);

// The ending that so many good choices lead to, 1 to 4; none outside of 0 to 10.
std::optional<int32_t> EndingOf(int32_t goodChoices);

}  // namespace korrimo
