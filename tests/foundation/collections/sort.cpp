/*
 * Holds Sort and StableSort against the standard stable sort over many lengths and amounts of
 * duplicates, and checks that neither allocates. Comparisons that contradict themselves may spoil
 * the order but must not lose or double an element. The last test fixes the sign convention and
 * range of BinarySearch.
 */
#include "foundation/collections/sort.h"

#include <random>

#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

// Equality includes place, the position before sorting, so comparing whole items also proves that
// equal keys kept their order.
struct Item {
  int key, place;
  bool operator==(const Item&) const = default;
};
int byKey(const Item& a, const Item& b) { return a.key - b.key; }

TEST(Sort, everyOrderAndLength) {
  std::mt19937 random(1);
  for (int length : {0, 1, 2, 3, 15, 16, 17, 31, 33, 64, 100, 1000}) {
    // One key makes all items equal, three give long runs of duplicates, and 1000 leaves few.
    for (int keys : {1, 3, 1000}) {
      std::vector<Item> items;
      for (int i = 0; i < length; ++i) items.push_back({int(random() % unsigned(keys)), i});
      auto stable = items, expected = items;
      std::stable_sort(expected.begin(), expected.end(), [](auto& a, auto& b) { return a.key < b.key; });

      auto before = allocations();
      StableSort(stable, byKey);
      Sort(items, byKey);
      EXPECT_EQ(allocations(), before);
      EXPECT_EQ(stable, expected);
      EXPECT_TRUE(std::ranges::equal(items, expected, {}, &Item::key, &Item::key));
    }
  }
}

// The address sanitizer watches the ends of the list; nothing in it may get lost.
TEST(Sort, comparisonThatContradictsItself) {
  std::mt19937 random(2);
  auto nonsense = [&](int, int) { return int(random() % 3) - 1; };
  auto always = [](int, int) { return -1; };
  for (int length = 0; length < 200; ++length) {
    std::vector<int> all(size_t(length), 0), items;
    std::iota(all.begin(), all.end(), 0);
    auto check = [&](auto sort) {
      items = all;
      sort();
      EXPECT_TRUE(std::ranges::is_permutation(items, all));
    };
    check([&] { Sort(items, nonsense); });
    check([&] { Sort(items, always); });
    check([&] { StableSort(items, nonsense); });
    check([&] { StableSort(items, always); });
  }
}

TEST(Sort, binarySearch) {
  std::vector<int> odd = {1, 3, 5, 7, 9};
  // Positive means the item lies after the element. Odd items are found at half their value, 7 at
  // index 3, and even ones give -1.
  auto order = [](int element, int item) { return item - element; };
  for (int item = 0; item <= 10; ++item)
    EXPECT_EQ(BinarySearch(odd, 0, 5, item, order), item % 2 ? item / 2 : -1) << item;
  EXPECT_EQ(BinarySearch(odd, 1, 3, 1, order), -1);
  EXPECT_EQ(BinarySearch(odd, 0, 0, 1, order), -1);
}

}  // namespace
