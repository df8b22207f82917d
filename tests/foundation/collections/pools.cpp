/*
 * Exercises FixedPool, a list of bounded size reached by index, and CachedPool and CachedList,
 * which hand out linked nodes and grow when they run out. Whatever is removed goes back to the
 * free objects and is handed out again before new ones are made. Factories that number their
 * objects show which one was reused. The random runs compare the pools with plain containers, and
 * allocation counts show that a warmed-up pool needs no further memory.
 */
#include "foundation/collections/pools.h"

#include <list>
#include <random>

#include "tests/foundation/error_of.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

using Item = std::shared_ptr<int>;

struct Pool {  // its objects are numbered as they are made
  // Must be declared before items: reserving in the constructor of items already runs the lambda
  // that counts this up.
  int made = 0;
  FixedPool<Item> items;
  // The lambda keeps this, so a Pool has to stay where it was built; a copy would go on counting
  // in the first one.
  explicit Pool(int capacity, int reserve = 0)
      : items(capacity, reserve, [this](auto&) { return std::make_shared<int>(made++); }) {}
  std::vector<int> Live() const {
    std::vector<int> live;
    for (auto& item : items) live.push_back(*item);
    return live;
  }
};

TEST(FixedPool, orderOfReuse) {
  Pool pool(8, 2);
  EXPECT_EQ(pool.items.AllocCount(), 2);
  EXPECT_EQ(*pool.items.Alloc(), 1);  // the one reserved last
  EXPECT_EQ(*pool.items.Alloc(), 0);
  EXPECT_EQ(*pool.items.Alloc(), 2);  // made on demand
  // The free objects work as a stack. Object 1 stands at index 0, so it is freed here and comes
  // back next, now at the end of the list.
  pool.items.RemoveAt(0);
  EXPECT_EQ(*pool.items.Alloc(), 1);
  EXPECT_EQ(pool.Live(), (std::vector{0, 2, 1}));
  EXPECT_EQ(*pool.items.AllocAt(1), 3);
  EXPECT_EQ(pool.Live(), (std::vector{0, 3, 2, 1}));

  // Frees 3 and then 2, so 2 is handed out first.
  pool.items.RemoveRange(1, 2);
  EXPECT_EQ(pool.Live(), (std::vector{0, 1}));
  EXPECT_EQ(*pool.items.Alloc(), 2);
  EXPECT_EQ(*pool.items.Alloc(), 3);

  // Gives up the objects themselves, free or in use. The count in the factory runs on, so the next
  // object is number 4.
  pool.items.Purge();
  EXPECT_EQ(pool.items.AllocCount(), 0);
  EXPECT_EQ(*pool.items.Alloc(), 4);
}

TEST(FixedPool, searchesAndOrder) {
  Pool pool(4);
  auto a = pool.items.Alloc(), b = pool.items.Alloc(), c = pool.items.Alloc();
  EXPECT_EQ(pool.items.IndexOf(b, 1), 1);
  EXPECT_EQ(pool.items.IndexOf(c, 1, 2), 2);
  // The start index is the lower end of the search here too: a sits at 0, before it, and is not
  // found.
  EXPECT_EQ(pool.items.LastIndexOf(a, 1), -1);
  EXPECT_EQ(pool.items.IndexOf(std::make_shared<int>(*a)), -1);  // equal, but another object
  pool.items.Sort([](auto& x, auto& y) { return *y - *x; });
  EXPECT_EQ(pool.Live(), (std::vector{2, 1, 0}));
  // A positive result means that the item lies further on, which suits the falling order: at index
  // 1 the result is 1 - 0, which leads to index 2.
  EXPECT_EQ(pool.items.BinarySearch(0, [](auto& element, int item) { return *element - item; }), 2);
  EXPECT_TRUE(pool.items.Remove(b));
  EXPECT_FALSE(pool.items.Remove(b));
  // Trim covers the two objects in use, ToArray the whole capacity of 4.
  EXPECT_EQ(pool.items.Trim().Length(), 2);
  EXPECT_EQ(pool.items.ToArray().Length(), 4);
}

TEST(FixedPool, errors) {
  Pool full(2), two(4);
  for (int i = 0; i < 2; ++i) full.items.Alloc(), two.items.Alloc();
  // The end index in the texts is start plus count: RemoveRange(1, 2) reports 3, and
  // RemoveRange(1, -1) reports 0, since a negative count is refused as well.
  struct Case {
    std::function<void()> action;
    std::string error;
  } cases[] = {
      {[&] { Pool(0); },
       "invalid operation: ERROR: new FixedPool create failed. invalid param. capacity = 0, reserveCount = 0"            },
      {[&] { Pool(2, 3); },
       "invalid operation: ERROR: new FixedPool create failed. capacity < reserveCount. capacity = 2, "
       "reserveCount = 3"                                                                                                },
      {[&] { FixedPool<Item>(8, 0, nullptr); },
       "invalid operation: ERROR: FixedPool.ReserveAdd() failed. the allocator is null"                                  },
      {[&] { two.items.ReserveAdd(3); },
       "overflow: ERROR: FixedPool.ReserveAdd() failed. capacity = 4, alloc count = 2, add count = 3, "
       "alloc count + add count = 5"                                                                                     },
      {[&] { full.items.Alloc(); },                "overflow: ERROR: FixedPool.Add() failed. capacity = 2, count = 2"    },
      {[&] { full.items.AllocAt(0); },             "overflow: ERROR: FixedPool.AddAt() failed. capacity = 2, count = 2"  },
      {[&] { two.items.AllocAt(3); },              "out of range: ERROR: FixedPool.AddAt() failed. idx = 3, count = 2"   },
      {[&] { two.items.RemoveAt(2); },             "out of range: ERROR: FixedPool.RemoveAt() failed. idx = 2, count = 2"},
      {[&] { two.items.RemoveRange(1, 2); },
       "out of range: ERROR: FixedPool.RemoveRange() failed. start idx = 1, end idx = 3, count = 2"                      },
      {[&] { two.items.RemoveRange(-1, 2); },
       "out of range: ERROR: FixedPool.RemoveRange() failed. start idx = -1, end idx = 1, count = 2"                     },
      {[&] { two.items.RemoveRange(1, -1); },
       "out of range: ERROR: FixedPool.RemoveRange() failed. start idx = 1, end idx = 0, count = 2"                      },
      {[&] { two.items.IndexOf(nullptr, 3); },
       "out of range: ERROR: FixedPool.IndexOf(startIdx) failed. start idx = 3, count = 2"                               },
      {[&] { two.items.LastIndexOf(nullptr, 3); },
       "out of range: ERROR: FixedPool.LastIndexOf(startIdx) failed. start idx = 3, count = 2"                           },
  };
  for (auto& c : cases) EXPECT_EQ(ErrorOf(c.action), c.error);
  // A refused call must leave the list as it was.
  EXPECT_EQ(two.Live(), (std::vector{0, 1}));
}

// Whatever happens, each object is either free or in use, once.
TEST(FixedPool, randomOperations) {
  std::mt19937 random(4);
  auto below = [&](int n) { return int(random() % unsigned(n)); };
  Pool pool(16, 16);
  auto& items = pool.items;
  // Models the stack inside the pool. A range is freed from its first object to its last, and the
  // last one freed is handed out first, so free.back() predicts exactly which object comes next.
  std::vector<int> free(16), live;
  std::iota(free.begin(), free.end(), 0);
  for (int step = 0; step < 20'000; ++step) {
    int choice = below(10);
    if (choice < 5 && items.IsAvailablePool()) {
      int idx = below(int(live.size()) + 1);
      EXPECT_EQ(*items.AllocAt(idx), free.back());
      live.insert(live.begin() + idx, free.back());
      free.pop_back();
    } else if (choice < 9 && !live.empty()) {
      // The count runs from 0 up to the rest of the list, so empty ranges and the whole list both
      // occur.
      int start = below(int(live.size())), count = below(int(live.size()) - start + 1);
      items.RemoveRange(start, count);
      free.insert(free.end(), live.begin() + start, live.begin() + start + count);
      live.erase(live.begin() + start, live.begin() + start + count);
    } else if (below(10) == 0) {
      items.Clear();
      free.insert(free.end(), live.begin(), live.end());
      live.clear();
    }
    ASSERT_EQ(pool.Live(), live);
    ASSERT_EQ(items.FreeCount() + items.Count(), 16);
  }
  EXPECT_EQ(pool.made, 16);

  items.Clear();
  // Taken once the 16 objects exist: from here on filling, sorting, removing and clearing must do
  // without the heap.
  auto before = allocations();
  for (int frame = 0; frame < 1000; ++frame) {
    while (items.IsAvailablePool()) items.AllocAt(0);
    items.Sort([](auto& a, auto& b) { return *a - *b; });
    items.RemoveAt(3);
    items.Clear();
  }
  EXPECT_EQ(allocations(), before);
}

template <class List>
std::string Text(const List& list) {
  // A space follows every value, the last one included, hence the space at the end of the expected
  // texts.
  std::string text;
  list.GetObjectData([&](int value) { text += std::to_string(value) + " "; });
  return text;
}

TEST(CachedPool, growthAndReuse) {
  int made = 0;
  CachedPool<int> pool(3, [&](auto&) { return made++; });
  for (int i = 0; i < 3; ++i) pool.AllocLast();
  EXPECT_EQ(Text(pool), "2 1 0 ");
  // The fourth node does not fit into 3, so the pool grows to 16, of which 16 - 4 = 12 are free.
  pool.AllocFirst();
  EXPECT_EQ(pool.Capacity(), 16);
  EXPECT_EQ(pool.FreeCount(), 12);
  pool.Reserve(5);  // below what is there
  EXPECT_EQ(pool.FreeCount() + pool.Count(), pool.Capacity());

  // The second node holds 2, after the one just put in front. It is the last one freed and
  // therefore the next one handed out.
  pool.Remove(pool.First()->Next());
  EXPECT_EQ(pool.AllocLast()->Value, 2);
  pool.Clear();
  EXPECT_EQ(pool.FreeCount(), 16);
  EXPECT_EQ(pool.AllocLast()->Value, 2);  // the old last one
  pool.Purge();
  EXPECT_EQ(pool.Capacity(), 0);
  EXPECT_EQ(pool.First(), nullptr);
}

TEST(CachedPool, refusesForeignNodes) {
  CachedList<int> list, other;
  auto* node = list.AddLast(1);
  auto* foreign = other.AddLast(1);
  // The pointer is still good for asking after this, but the node is no longer in use, so a second
  // removal is refused just like a node of another list.
  list.Remove(node);
  std::string text = "invalid operation: ERROR: CachedPool.{}() failed. the node is not in use here";
  EXPECT_EQ(ErrorOf([&] { list.Remove(node); }), fmt::format(fmt::runtime(text), "Remove"));
  EXPECT_EQ(ErrorOf([&] { list.Remove(foreign); }), fmt::format(fmt::runtime(text), "Remove"));
  EXPECT_EQ(ErrorOf([&] { list.RemoveFirst(); }), fmt::format(fmt::runtime(text), "Remove"));
  EXPECT_EQ(ErrorOf([&] { list.AddAfter(foreign, 2); }), fmt::format(fmt::runtime(text), "AllocAfter"));
  EXPECT_EQ(ErrorOf([] { CachedPool<int>().AllocLast(); }),
            "invalid operation: ERROR: CachedPool.Reserve() failed. the allocator is null");
  EXPECT_EQ(list.FreeCount(), 16);
}

TEST(CachedList, valuesInOrder) {
  CachedList<int> list(4);
  auto* two = list.AddLast(2);
  list.AddFirst(1);
  list.AddAfter(two, 4);
  list.AddAfter(two, 3);
  list.AddBefore(two, 9);
  EXPECT_EQ(Text(list), "1 9 2 3 4 ");
  EXPECT_TRUE(list.Remove(9));
  EXPECT_FALSE(list.Remove(9));
  EXPECT_EQ(list.Find([](int value) { return value > 2; })->Value, 3);
  EXPECT_EQ(list.FindLast([](int value) { return value > 2; })->Value, 4);
  EXPECT_EQ(list.Find(7), nullptr);

  for (auto* node = list.First(); node;) {  // removing on the way
    // Has to be read before Remove, which takes the node out of the chain and would lose the way
    // on.
    auto* next = node->Next();
    if (node->Value % 2) list.Remove(node);
    node = next;
  }
  EXPECT_EQ(Text(list), "2 4 ");
  EXPECT_EQ(Text(list.Clone()), "2 4 ");

  CachedList<int> buffer;
  for (int i = 5; i < 8; ++i) buffer.AddLast(i);
  // Appends the values of the buffer in their order and empties it, its nodes becoming free again;
  // a null buffer changes nothing.
  list.Poll(&buffer);
  list.Poll(nullptr);
  EXPECT_EQ(Text(list), "2 4 5 6 7 ");
  EXPECT_EQ(buffer.FreeCount(), 16);

  std::vector<int> six(6);
  // Five values from index 2 on would need a length of 7; from index 1 they just fit, and element
  // 0 keeps its value.
  EXPECT_EQ(ErrorOf([&] { list.CopyTo(six, 2); }),
            "out of range: ERROR: CachedPool.CopyTo() failed. out of range(dst len = 6, end idx = 7)");
  list.CopyTo(six, 1);
  EXPECT_EQ(six, (std::vector{0, 2, 4, 5, 6, 7}));
}

TEST(CachedList, randomOperations) {
  std::mt19937 random(5);
  CachedList<int> list(64);
  std::list<int> model;
  auto before = int64_t(0);
  for (int step = 0; step < 20'000; ++step) {
    size_t place = model.empty() ? 0 : random() % model.size();
    auto at = std::next(model.begin(), std::ptrdiff_t(place));
    auto* node = list.First();
    for (size_t i = 0; i < place; ++i) node = node->Next();
    // Stays within the 64 nodes reserved, so that the pool has no reason to grow. At 64 values the
    // step removes one instead, and with an empty list it may do nothing.
    if (random() % 2 && model.size() < 64) {
      if (node)
        list.AddBefore(node, step);
      else
        list.AddLast(step);
      model.insert(at, step);
    } else if (node) {
      list.Remove(node);
      model.erase(at);
    }
    if (step % 100 == 0) {
      std::vector<int> values(model.size());
      list.CopyTo(values, 0);
      ASSERT_TRUE(std::ranges::equal(values, model));
      ASSERT_EQ(list.Count() + list.FreeCount(), 64);
    }
  }
  before = allocations();
  for (int frame = 0; frame < 1000; ++frame) {
    while (list.Count() < 64) list.AddFirst(frame);
    list.Clear();
  }
  EXPECT_EQ(allocations(), before);
}

}  // namespace
