#pragma once
#include <random>
#include <sstream>

#include "foundation/record.h"
#include "foundation/types.h"

// One generator of random numbers, for a single thread.
class Random {
 public:
  Random() : bits_(std::random_device()()) {}
  explicit Random(int32_t seed) : bits_(uint32_t(seed)) {}

  int32_t Range(int32_t least, int32_t below);  // in [least, below); `least` when both are equal
  double Value();                               // in [0, 1)

 private:
  std::mt19937_64 bits_;
};

// The random numbers that all share, and conversions of values whose type only shows while the game runs.
namespace SystemExtension {

using ::DateNone;

int32_t RandomRange(int32_t least, int32_t below);  // main thread
double RandomValue();
void RandomSeed(int32_t seed);

int32_t RandomRangeSafe(int32_t least, int32_t below);  // any thread; a generator of its own
double RandomValueSafe();
void RandomSeedSafe(int32_t seed);

std::istringstream ToStream(std::string bytes);

// The value as a T, by the rules of record.h; throws a JsonError when it can't be one. Null never can.
template <class T>
T ChangeType(const Json& value) {
  if (value.isNull()) throw JsonError("null can't be converted");
  return fromJson<T>(value);
}

template <class Sequence, class Action>
void ForEachAction(Sequence&& sequence, Action action) {
  for (auto&& element : sequence) action(element);
}

}  // namespace SystemExtension
