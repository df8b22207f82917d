/*
 * Checks a list that looks after its own storage and leaves spare places readable. The first test
 * follows the capacity through growing, clearing, releasing and reserving. The second applies one
 * change at a time to a fresh list of 3, 1, 3, 2 and compares what is in use afterwards.
 */
#include "widgets/better_list.h"

#include "tests/support/test.h"

namespace {

BetterList<int> ListOf(std::initializer_list<int> items, int capacity = 0) {
  BetterList<int> list(capacity);
  for (int item : items) list.Add(item);
  return list;
}

std::vector<int> Used(const BetterList<int>& list) { return {list.begin(), list.end()}; }

}  // namespace

// The first item makes room for 32, and the 33rd doubles that. Clear() drops the items but keeps
// the storage and what is in it; Release() gives the storage back.
TEST(BetterList, storage) {
  BetterList<int> list;
  EXPECT_EQ(list.Capacity(), 0);
  list.Add(1);
  EXPECT_EQ(list.Capacity(), 32);
  for (int i = 0; i < 32; ++i) list.Add(i);
  EXPECT_EQ(list.Capacity(), 64);
  list.Clear();
  EXPECT_EQ(list.Capacity(), 64);
  EXPECT_EQ(list[0], 1);  // spare, and still there
  list.Release();
  EXPECT_EQ(list.Capacity(), 0);

  auto five = ListOf({1, 2, 3, 4, 5}, 8);
  // Reserve() takes the total wanted, not the number to be added: with 5 items, 6 fits into the 8
  // places already there. Ten makes exactly 10, without doubling.
  five.Reserve(6);
  EXPECT_EQ(five.Capacity(), 8);
  five.Reserve(10);
  EXPECT_EQ(five.Capacity(), 10);
  EXPECT_EQ(Used(five), (std::vector{1, 2, 3, 4, 5}));
}

// An index behind the end appends on Insert() and does nothing on RemoveAt(). Remove() takes out
// the first equal item and tells whether there was one; the second 3 stays.
TEST(BetterList, changes) {
  struct Case {
    const char* what;
    std::function<void(BetterList<int>&)> change;
    std::vector<int> expected;
  } cases[] = {
      {"insert",           [](auto& l) { l.Insert(1, 9); },                             {3, 9, 1, 3, 2}   },
      {"insert at end",    [](auto& l) { l.Insert(4, 9); },                             {3, 1, 3, 2, 9}   },
      {"insert behind it", [](auto& l) { l.Insert(70, 9); },                            {3, 1, 3, 2, 9}   },
      {"remove",           [](auto& l) { EXPECT_TRUE(l.Remove(3)); },                   {1, 3, 2}         },
      {"remove none",      [](auto& l) { EXPECT_FALSE(l.Remove(7)); },                  {3, 1, 3, 2}      },
      {"remove all",       [](auto& l) { EXPECT_TRUE(l.RemoveAll(3)); },                {1, 2}            },
      {"remove at",        [](auto& l) { l.RemoveAt(3); },                              {3, 1, 3}         },
      {"remove outside",   [](auto& l) { l.RemoveAt(4); },                              {3, 1, 3, 2}      },
      {"add several",      [](auto& l) { l.AddRange(ListOf({5, 6})); },                 {3, 1, 3, 2, 5, 6}},
      {"sort",             [](auto& l) { l.Sort([](int a, int b) { return a - b; }); }, {1, 2, 3, 3}      },
  };
  for (auto& c : cases) {
    auto list = ListOf({3, 1, 3, 2});
    c.change(list);
    EXPECT_EQ(Used(list), c.expected) << c.what;
  }
}
