#pragma once
#include <algorithm>
#include <array>
#include <cstdint>

// What the judgements of a battle are worth, in the order super perfect, perfect, good, miss.
using JudgementValues = std::array<float, 4>;
using JudgementCounts = std::array<int32_t, 4>;

inline int32_t SkillScore(float value, int32_t count) { return int32_t(value * float(count)); }
inline int32_t TotalSkillScore(const JudgementValues& values, const JudgementCounts& counts) {
  int32_t total = 0;
  for (size_t i = 0; i < values.size(); ++i) total += SkillScore(values[i], counts[i]);
  return std::max(total, 0);
}
