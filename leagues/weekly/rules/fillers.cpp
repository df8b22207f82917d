#include "leagues/weekly/rules/fillers.h"

int32_t FillerScore(int32_t above, Random& dice) {
  constexpr float least = 0.95f;
  auto low = int32_t(std::clamp<double>(double(float(above) * least), 0, double(INT32_MAX)));
  return low < above ? dice.Range(low, above) : low;
}

int32_t FillerSongCount(int32_t played, int32_t slots, Random& dice) {
  return slots < 1 ? 0 : std::clamp(dice.Range(played - 1, played + 2), 1, slots);
}

std::vector<int32_t> ShareScore(int32_t score, int32_t songs) {
  constexpr std::array weights{1.2f, 1.1f, 1.0f, 0.9f, 0.8f};
  std::vector<int32_t> shares(size_t(std::clamp<int32_t>(songs, 0, int32_t(weights.size()))));
  if (shares.empty()) return shares;
  float whole = std::accumulate(weights.begin(), weights.begin() + ptrdiff_t(shares.size()), 0.f);
  int64_t given = 0;
  for (size_t i = 0; i < shares.size(); i++) {
    auto ratio = float(std::nearbyint(double(weights[i] / whole) * 100) / 100);
    given += shares[i] = int32_t(ratio * float(score));
  }
  shares[0] += int32_t(score - given);  // what rounding has left
  return shares;
}

std::vector<int16_t> DrawFillers(std::vector<int16_t> codes, int32_t count, Random& dice) {
  std::vector<int16_t> drawn;
  if (codes.empty()) return drawn;
  for (int32_t i = 0; i < count; i++) {
    auto next = size_t(i) % codes.size();  // those before it are drawn already
    std::swap(codes[next], codes[size_t(dice.Range(int32_t(next), int32_t(codes.size())))]);
    drawn.push_back(codes[next]);
  }
  return drawn;
}
