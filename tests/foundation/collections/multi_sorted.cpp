/*
 * Builds a dictionary whose keys stay sorted and may each hold several values, then checks lookup,
 * iteration and removal on it. Values come out by key order first and by order of adding within a
 * key, and a comparison given as a template argument turns the key order round.
 */
#include "foundation/collections/multi_sorted.h"

#include "tests/support/test.h"

namespace {

TEST(MultiSortedDictionary, severalValuesAKey) {
  MultiSortedDictionary<int, std::string> dictionary;
  dictionary.Add(2, "b");
  dictionary.Add(1, "a");
  dictionary.Add(2, "c");
  // Counts keys, not values: three adds under two keys give 2.
  EXPECT_EQ(dictionary.Count(), 2);
  EXPECT_TRUE(dictionary[0].empty());  // asking adds it
  EXPECT_TRUE(dictionary.ContainsKey(0));
  EXPECT_TRUE(std::ranges::equal(dictionary.Keys(), std::vector{0, 1, 2}));
  EXPECT_EQ(dictionary.Values(), (std::vector<std::string>{"a", "b", "c"}));

  // Key 0 exists by now but holds no value, so the walk yields no pair for it.
  std::string pairs;
  for (auto [key, value] : dictionary) pairs += std::to_string(key) + value;
  EXPECT_EQ(pairs, "1a2b2c");
  EXPECT_TRUE(dictionary.ContainsValue("c"));
  EXPECT_FALSE(dictionary.ContainsValue(""));
  EXPECT_TRUE(dictionary.Remove(2));
  EXPECT_FALSE(dictionary.Remove(2));
  EXPECT_EQ(dictionary.Values().size(), 1u);

  MultiSortedDictionary<int, int, std::greater<>> falling;
  for (int i : {1, 3, 2}) falling.Add(i, i);
  EXPECT_EQ(falling.Values(), (std::vector{3, 2, 1}));
}

TEST(ExtentionDictionary, gzipHeader) {
  using Headers = std::map<std::string, std::string>;
  EXPECT_TRUE(ExtentionDictionary::HasGZIPHeader(Headers{
      {"CONTENT-TYPE", "application/x-gzip"}
  }));
  for (auto& headers :
       {Headers{}, Headers{{"Content-Type", "application/x-gzip"}}, Headers{{"CONTENT-TYPE", "application/X-GZIP"}},
        Headers{{"CONTENT-TYPE", "application/x-gzip; charset=utf-8"}}})
    EXPECT_FALSE(ExtentionDictionary::HasGZIPHeader(headers));
}

}  // namespace
