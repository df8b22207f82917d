#include "foundation/collections/fast_array.h"

#include <random>

#include "tests/foundation/error_of.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

template <class T>
std::vector<T> Elements(const auto& array) {
  return {array.begin(), array.end()};
}

// The same array, written as plainly as possible.
struct Model {
  bool isValue;
  std::vector<int> slots;
  int count = 0;

  void Reserve(int capacity) {
    if (capacity <= int(slots.size())) return;
    slots.resize(size_t(count));
    slots.resize(size_t(capacity));
  }
  void AddAt(int item, int idx) {
    if (count == int(slots.size())) Reserve(std::max(32, 2 * count));
    for (int i = count++; i > idx; --i) slots[size_t(i)] = slots[size_t(i - 1)];
    slots[size_t(idx)] = item;
  }
  void RemoveRange(int start, int removed) {
    if (removed < 0 || start + removed > count) removed = count - start;
    for (int i = start; i < start + removed && !isValue; ++i) slots[size_t(i)] = 0;
    for (int i = start + removed; i < count; ++i) slots[size_t(i - removed)] = slots[size_t(i)];
    count -= removed;
  }
  void Resize(int newCount) {
    if (newCount > int(slots.size())) Reserve(std::max(32, 2 * count));
    count = newCount;
  }
  void Clear() {
    for (int i = 0; i < count && !isValue; ++i) slots[size_t(i)] = 0;
    count = 0;
  }
};

template <class Array>
void CompareWithModel(bool isValue) {
  std::mt19937 random(3);
  auto below = [&](int n) { return int(random() % unsigned(n)); };
  Array array;
  Model model{isValue, {}};
  for (int step = 1; step <= 20'000; ++step) {
    switch (below(12)) {
      case 0: {
        int idx = below(model.count + 1);
        array.Insert(idx, step), model.AddAt(step, idx);
        break;
      }
      case 1:
      case 2: {
        if (model.count == 0) break;
        int idx = below(model.count);
        array.RemoveAt(idx), model.RemoveRange(idx, 1);
        break;
      }
      case 3: {
        int start = below(model.count + 1), count = below(8) - 2;
        array.RemoveRange(start, count), model.RemoveRange(start, count);
        break;
      }
      case 4: {
        int count = below(int(model.slots.size()) + 1);
        array.Resize(count), model.Resize(count);
        break;
      }
      case 5: {
        int capacity = below(100);
        array.Reserve(capacity), model.Reserve(capacity);
        break;
      }
      case 6:
        array.Reverse();
        std::reverse(model.slots.begin(), model.slots.begin() + model.count);
        break;
      case 7:
        if (below(20) == 0) array.Clear(), model.Clear();
        break;
      default:
        array.Add(step), model.AddAt(step, model.count);
    }
    ASSERT_EQ(array.Count(), model.count);
    ASSERT_TRUE(std::ranges::equal(array.Pool(), model.slots)) << "step " << step;
  }
}

TEST(FastArray, randomOperations) {
  CompareWithModel<FastArray<int>>(false);
  CompareWithModel<FastValueArray<int>>(true);
}

TEST(FastArray, growth) {
  EXPECT_EQ(FastArray<int>().Capacity(), 0);
  EXPECT_EQ(FastArray<int>(-3).Capacity(), 1);
  EXPECT_EQ(FastArray<int>(4, 20).Capacity(), 32);
  for (auto [capacity, grown] : {
           std::pair{0,  32},
           {10, 32},
           {32, 64},
           {40, 80}
  }) {
    auto array = FastArray<int>::Cast(SharedArray<int>(capacity));
    array.Add(1);
    EXPECT_EQ(array.Capacity(), grown);
  }
}

template <class Array, class Fixed>
void CheckErrors(std::string name) {
  Array six(6);
  for (int i = 0; i < 6; ++i) six.Add(i);
  Fixed fixed(4, 4);
  std::vector<int> eight(8);
  struct Case {
    std::function<void()> action;
    std::string error;
  } cases[] = {
      {[&] { fixed.Add(1); },                            "overflow: ERROR: #.AllocateMore() failed. capacity:4, count:4"                   },
      {[&] { fixed.Resize(5); },                         "overflow: ERROR: #.AllocateMore() failed. capacity:4, count:4"                   },
      {[&] { six.Resize(33); },                          "out of range: ERROR: #.Resize() failed. capacity:6, count:33"                    },
      {[&] { six.RemoveRange(-1, 1); },                  "out of range: ERROR: #.RemoveRange() failed. start idx:-1, count:6"              },
      {[&] { six.RemoveRange(7, 1); },                   "out of range: ERROR: #.RemoveRange() failed. start idx:7, count:6"               },
      {[&] { six.RemoveAt(6); },                         "out of range: ERROR: #.RemoveAt() failed. idx:6, count:6"                        },
      {[&] { six.AddAt(1, 7); },                         "out of range: ERROR: #.AddAt() failed. idx:7, count:6"                           },
      {[&] { six.Fill(5, 2, [](int i) { return i; }); },
       "out of range: ERROR: #.Fill() failed. idx:5, count:2, capacity:6"                                                                  },
      {[&] { six[6] = 1; },                              "out of range: ERROR: #.Pool is too short. index:6, capacity:6"                   },
      {[&] { six[-1] = 1; },                             "out of range: ERROR: #.Pool is too short. index:-1, capacity:6"                  },
      {[&] { six.Reverse(3, 4); },                       "out of range: ERROR: #.Pool is too short. start:3, count:4, capacity:6"          },
      {[&] { six.CopyTo(0, eight, 3, 6); },
       "out of range: ERROR: #.CopyTo() failed. out of range:dest.Length:8, end:9)"                                                        },
      {[&] { six.CopyTo({}, 0); },                       "null argument: ERROR: #.CopyTo() failed. array is null"                          },
      {[&] { six.CopyTo(eight, -1); },                   "out of range: ERROR: #.CopyTo() failed. arrayIndex is negative:-1"               },
      {[&] { six.CopyTo(eight, 8); },
       "invalid argument: ERROR: #.CopyTo() failed. invalid arrayIndex:8, array.Length:8"                                                  },
      {[&] { six.CopyTo(eight, 3); },
       "invalid argument: ERROR: #.CopyTo() failed. remain array size:5, list.Count:6, arrayIndex:3, array.Length:8"                       },
      {[&] { six.Trim(5, 2); },                          "invalid operation: ERROR: #.Trim() failed. list.count:6, start:5, count:2, max:7"},
  };
  for (auto& c : cases) {
    c.error.replace(c.error.find('#'), 1, name);
    EXPECT_EQ(ErrorOf(c.action), c.error);
  }
  EXPECT_EQ(Elements<int>(six), (std::vector{0, 1, 2, 3, 4, 5}));  // a refused operation changes nothing
  EXPECT_EQ(fixed.Count(), 4);
}

TEST(FastArray, errors) {
  CheckErrors<FastArray<int>, FixedArray<int>>("FastArray");
  CheckErrors<FastValueArray<int>, FixedValueArray<int>>("FastValueArray");
  EXPECT_EQ(ErrorOf([] { FastArray<int>(2).Purge(0); }),
            "invalid operation: ERROR: FastArray.Purge() failed. capacity:0");
}

TEST(FastArray, keepsNothingAliveThatWasRemoved) {
  auto item = std::make_shared<int>(7);
  FastArray<std::shared_ptr<int>> array(4);
  for (int i = 0; i < 3; ++i) array.Add(item);
  array.Clear();
  EXPECT_EQ(item.use_count(), 1);

  array.Add(item);
  array.Resize(0);  // hides it
  EXPECT_EQ(item.use_count(), 2);
  array.Resize(1);
  EXPECT_EQ(array[0], item);
  array.Purge(2, 1);
  EXPECT_EQ(item.use_count(), 1);
  EXPECT_EQ(array[0], nullptr);
}

TEST(FastArray, searches) {
  FastValueArray<double> array(1, std::vector<double>{1, 2, NAN, 2, 5});
  EXPECT_EQ(array.IndexOf(NAN), 2);
  EXPECT_EQ(array.IndexOf(2), 1);
  EXPECT_EQ(array.IndexOf(2, 2), 3);
  EXPECT_EQ(array.IndexOf(2, 2, 1), -1);
  EXPECT_EQ(array.LastIndexOf(2), 3);
  EXPECT_EQ(array.LastIndexOf(1, 1), -1);
  EXPECT_EQ(array.LastIndexOf(2, 0, 3), 1);
  EXPECT_EQ(array.IndexOf(2, 9), -1);
  EXPECT_TRUE(array.Remove(2));
  EXPECT_FALSE(array.Remove(3));
  EXPECT_EQ(array.IndexOf(2), 2);
  FastArray<std::string> texts(1, std::vector<std::string>{"b", "d", "f"});
  EXPECT_TRUE(texts.Contains("d"));
  EXPECT_EQ(texts.BinarySearch("f", [](auto& element, std::string_view item) { return item.compare(element); }), 2);
}

TEST(FastArray, copiesAndSharedStorage) {
  SharedArray<int> storage{4, 3, 2, 1};
  auto array = FastArray<int>::Cast(storage);
  array.Sort([](int a, int b) { return a - b; });
  EXPECT_EQ(storage[0], 1);  // still the same slots
  array.Add(5);
  array[0] = 100;
  EXPECT_EQ(storage[0], 1);  // no more
  EXPECT_EQ(array.ToArray().Length(), 32);
  EXPECT_TRUE(std::ranges::equal(array.Trim(1, 2), std::vector{2, 3}));

  std::vector<int> eight(8, -1);
  array.Resize(3);
  array.CopyTo(eight, 2);
  EXPECT_EQ(eight, (std::vector{-1, -1, 100, 2, 3, -1, -1, -1}));

  FixedArray<int> fixed(2, 2);
  auto clone = fixed.Clone();
  clone.Add(1);
  EXPECT_EQ(clone.Count(), 3);
  fixed = FixedArray<int>(5);
  EXPECT_EQ(fixed.Capacity(), 5);
  EXPECT_TRUE(fixed.Fix());
}

TEST(FastArray, visitsWhatWasThereAtTheStart) {
  FastArray<int> array(3, std::vector{1, 2, 3});
  int sum = 0;
  for (int item : array) sum += item, array.Add(item);
  EXPECT_EQ(sum, 6);
  EXPECT_EQ(Elements<int>(array), (std::vector{1, 2, 3, 1, 2, 3}));
}

TEST(FastArray, allocatesNothingOnceSized) {
  FastArray<std::shared_ptr<int>> array(100);
  auto item = std::make_shared<int>(1);
  auto before = allocations();
  for (int frame = 0; frame < 1000; ++frame) {
    for (int i = 0; i < 100; ++i) array.AddAt(item, i / 2);
    array.Sort([](auto& a, auto& b) { return *a - *b; });
    array.RemoveRange(3, 10);
    array.Remove(item);
    array.Resize(100);
    array.Clear();
  }
  EXPECT_EQ(allocations(), before);
}

}  // namespace
