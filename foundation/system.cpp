/*
 * Draws random numbers from two separate generators: one for the main thread, which asserts its
 * thread instead of locking, and one behind a mutex for the others. Seeding or drawing from one
 * leaves the sequence of the other unchanged.
 */
#include "foundation/system.h"

#include "foundation/main_thread.h"

namespace {

Random& MainRandom() {
  AssertMainThread();
  static Random random;
  return random;
}

std::mutex safeLock;
Random safe;

}  // namespace

int32_t Random::Range(int32_t least, int32_t below) {
  if (least > below) throw std::invalid_argument(fmt::format("no random number lies in [{}, {})", least, below));
  if (least == below) return least;
  // The distribution includes both bounds, hence the minus one: (3, 6) draws 3, 4 or 5. Equal
  // bounds have returned above, so the upper one can't fall below `least`.
  return std::uniform_int_distribution<int32_t>(least, below - 1)(bits_);
}

double Random::Value() { return double(bits_() >> 11) * 0x1p-53; }  // 53 bits: the standard's way may round up to 1

int32_t SystemExtension::RandomRange(int32_t least, int32_t below) { return MainRandom().Range(least, below); }
double SystemExtension::RandomValue() { return MainRandom().Value(); }
void SystemExtension::RandomSeed(int32_t seed) { MainRandom() = Random(seed); }

int32_t SystemExtension::RandomRangeSafe(int32_t least, int32_t below) {
  std::lock_guard lock(safeLock);
  return safe.Range(least, below);
}

double SystemExtension::RandomValueSafe() {
  std::lock_guard lock(safeLock);
  return safe.Value();
}

void SystemExtension::RandomSeedSafe(int32_t seed) {
  std::lock_guard lock(safeLock);
  safe = Random(seed);
}

std::istringstream SystemExtension::ToStream(std::string bytes) { return std::istringstream(std::move(bytes)); }
