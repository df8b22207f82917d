/*
 * Checks random numbers, JSON conversions, gzip and the progress of a loading step. The gzip tests
 * build on each other's idea: what Compress makes must come back through Decompress, and anything
 * cut or altered must throw and leave the output alone. The Math test alone needs a running
 * engine, for its clock.
 */
#include "foundation/system.h"

#include "foundation/gzip.h"
#include "foundation/math.h"
#include "tests/support/test.h"

using namespace std::literals;

TEST(System, randomNumbers) {
  // Both families have the same signatures, so one loop body holds them to the same rules.
  for (auto [range, value, seed] :
       {std::tuple(&SystemExtension::RandomRange, &SystemExtension::RandomValue, &SystemExtension::RandomSeed),
        std::tuple(&SystemExtension::RandomRangeSafe, &SystemExtension::RandomValueSafe,
                   &SystemExtension::RandomSeedSafe)}) {
    std::set<int> seen;
    // The upper bound is excluded. The chance that 100 draws miss one of the three values is below
    // 1 in 10^17, so this needs no fixed seed.
    for (int i = 0; i < 100; i++) seen.insert(range(-1, 2));
    EXPECT_EQ(seen, (std::set{-1, 0, 1}));
    EXPECT_EQ(range(4, 4), 4);
    // The width of this range doesn't fit into int32_t, so a plain subtraction would overflow.
    EXPECT_NO_THROW(range(INT32_MIN, INT32_MAX));
    EXPECT_THROW(range(5, 4), std::invalid_argument);
    seed(7);
    double first = value();
    EXPECT_TRUE(first >= 0 && first < 1);
    seed(7);
    EXPECT_EQ(value(), first);
  }
}

TEST(System, conversions) {
  EXPECT_EQ(SystemExtension::ChangeType<int16_t>(Json("12")), 12);
  EXPECT_EQ(SystemExtension::ChangeType<std::string>(Json(12)), "12");
  EXPECT_EQ(SystemExtension::ChangeType<std::vector<int>>(Json::parse("[1,2]")), (std::vector{1, 2}));
  // 40000 is beyond the 32767 of int16_t and must throw, not wrap.
  EXPECT_THROW(SystemExtension::ChangeType<int16_t>(Json(40000)), JsonError);
  EXPECT_THROW(SystemExtension::ChangeType<int16_t>(Json()), JsonError);
  std::string line;
  EXPECT_TRUE(std::getline(SystemExtension::ToStream("é\nx"), line));
  EXPECT_EQ(line, "é");
}

TEST(Gzip, thereAndBack) {
  std::string large;
  // Nearly 2 MB of text, so that the work can't be done in one small buffer. The largest product,
  // about 1.58 billion, still fits an int.
  for (int i = 0; i < 200'000; i++) large += std::to_string(i * 7919);
  // The s suffix keeps the length, so the text with a zero byte in it isn't cut there.
  for (auto& text : {""s, "abc"s, "a\0é"s, large}) {
    std::string out = "before";
    GZipCompressor::Decompress(GZipCompressor::Compress(text), out);
    EXPECT_EQ(out, text);
  }
  std::string out;
  // Gzip members may follow one another and are read as one text, an empty member included. The
  // byte FF is no UTF-8 and comes out as U+FFFD.
  GZipCompressor::Decompress(
      GZipCompressor::Compress("ab") + GZipCompressor::Compress("") + GZipCompressor::Compress("c\xFF"), out);
  EXPECT_EQ(out, "abc\uFFFD");
}

TEST(Gzip, damage) {
  std::string good = GZipCompressor::Compress("a text that must not come back shortened");
  auto expectError = [](const std::string& bytes, const char* what) {
    std::string out = "before";
    try {
      GZipCompressor::Decompress(bytes, out);
      ADD_FAILURE() << what;
    } catch (const std::runtime_error&) {
      EXPECT_EQ(out, "before");
    }
  };
  // Starts at length 0: empty input is an error, too, not an empty text.
  for (size_t length = 0; length < good.size(); length++) expectError(good.substr(0, length), "cut");
  expectError("{\"code\":1}", "no gzip");
  expectError(good + "x", "something follows");
  expectError(good + good.substr(0, 20), "second member cut");
  // One flipped bit each in the leading signature, in the middle, in the stored length (the last
  // four bytes) and in the checksum before it.
  for (size_t i : {size_t(0), good.size() / 2, good.size() - 1, good.size() - 5}) {
    std::string damaged = good;
    damaged[i] = char(damaged[i] ^ 1);
    expectError(damaged, "damaged");
  }
}

TEST(Math, progressOfALoadingStep) {
  Headless game;
  game.run(10);
  double start = engine::Time::now();
  struct Case {
    // Progress stays between previous and target, even for a start in the future (-1). A
    // manualTime of 0 leads straight to the target instead of dividing by zero.
    double passed, manualTime, target, previous, expected;
  } cases[] = {
      {0,  4, 0.5, 0.2, 0.2 },
      {1,  4, 0.5, 0.2, 0.35}, // half of 4 × 0.5 seconds
      {2,  4, 0.5, 0.2, 0.5 },
      {9,  4, 0.5, 0.2, 0.5 },
      {-1, 4, 0.5, 0.2, 0.2 },
      {0,  0, 0.5, 0.2, 0.5 },
      {0,  4, 0,   0,   0   },
  };
  for (auto& c : cases)
    EXPECT_NEAR(MathHelper::CalculateATS(start - c.passed, c.manualTime, c.target, c.previous), c.expected, 1e-9);
}
