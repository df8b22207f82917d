#include "foundation/array.h"

#include "foundation/main_thread.h"

Random& ArrayExtension::ListRandom() {
  AssertMainThread();
  static Random random;
  return random;
}

std::vector<int32_t> ArrayExtension::ToIndexArrayAdvanced(int32_t countMin, int32_t countMax, int32_t startIndex,
                                                          int32_t endIndex) {
  if (endIndex < startIndex || countMax < countMin || countMin < 0 || startIndex < 0)
    throw std::invalid_argument(
        Text::Format("GENERATE_UNIQUE_RANDOM_INDEXES_FAILED:INVALID_ARGS:C_MIN:{0}, C_MAX:{1}, S:{2}, E:{3}", countMin,
                     countMax, startIndex, endIndex));
  int32_t range = endIndex - startIndex;
  if (range < countMax)
    throw std::invalid_argument(Text::Format(
        "GENERATE_UNIQUE_RANDOM_INDEXES_FAILED:CANT_GENERATE:RANDOM_RANGE:{0}, C_MIN:{1}, C_MAX:{2}, S:{3}, "
        "E:{4}",
        range, countMin, countMax, startIndex, endIndex));
  int32_t count = engine::roundEven(SystemExtension::RandomValue() * (countMax - countMin) + countMin);
  if (count < 1) return {};
  std::vector<int32_t> indexes(static_cast<size_t>(range));
  std::iota(indexes.begin(), indexes.end(), startIndex);
  Shuffle(std::span(indexes));
  indexes.resize(size_t(count));
  return indexes;
}
