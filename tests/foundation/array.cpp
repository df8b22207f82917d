#include "foundation/array.h"

#include "tests/support/test.h"

using namespace ArrayExtension;

TEST(Array, searches) {
  std::vector<int16_t> numbers = {7, 7, 7, 9, 9};
  EXPECT_EQ(IndexOf(numbers, 2, 5, 9), 3);
  EXPECT_EQ(LastIndexOf(numbers, 2, 5, 9), 4);
  EXPECT_EQ(IndexOf(numbers, 3, 5, 7), -1);
  EXPECT_EQ(LastIndexOf(numbers, 3, 5, 7), -1);
  EXPECT_FALSE(Contains(numbers, 4, 2, 9));
  EXPECT_EQ(IndexOf(numbers, 0, 9, 9), 3);  // found before it gets to the missing end
  EXPECT_THROW(IndexOf(numbers, 0, 9, 8), std::out_of_range);
  EXPECT_THROW(LastIndexOf(numbers, 0, 9, 9), std::out_of_range);

  auto text = [] { return std::make_shared<const std::string>("same"); };
  std::vector objects = {text(), text()};
  EXPECT_EQ(IndexOf(objects, 0, 2, objects[1]), 1);
}

TEST(Array, searchErrors) {
  std::string error;
  auto errorOf = [&](auto& array, int start, auto value) {
    try {
      LastIndexOf(array, start, 3, value);
    } catch (const std::invalid_argument& e) {
      return std::string(dynamic_cast<const NullArgument*>(&e) ? "null " : "") + e.what();
    }
    return std::string("none");
  };
  std::vector<int> empty;
  std::vector<int>* none = nullptr;
  std::vector<DateTime>* noDates = nullptr;
  EXPECT_EQ(errorOf(empty, -1, 5), "INDEXOF_INVALID_ARGS! START:-1, END:3, VALUE:5, TYPE:int");
  EXPECT_EQ(errorOf(none, -1, 5), "null INDEXOF_ARRAY_IS_NULL! START:-1, END:3, VALUE:5, TYPE:int");
  EXPECT_EQ(errorOf(noDates, 1, DateNone),
            "null INDEXOF(CLASS)_ARRAY_IS_NULL! START:1, END:3, VALUE:0001-01-01 00:00:00, TYPE:DateTime");
}

TEST(Array, indexes) {
  EXPECT_EQ(ToIndexArray(4), (std::vector{0, 1, 2, 3}));
  EXPECT_EQ(ToIndexArray(-1), std::vector<int>());
  EXPECT_EQ(ToIndexArray(3.f), (std::vector{0.f, 1.f, 2.f}));
  EXPECT_EQ(ToIndexArray(uint8_t(255)).back(), 254);

  auto mixed = ToIndexArrayWithRandom(1000);
  EXPECT_NE(mixed, ToIndexArray(1000));
  std::sort(mixed.begin(), mixed.end());
  EXPECT_EQ(mixed, ToIndexArray(1000));

  std::set<size_t> lengths;
  for (int i = 0; i < 200; i++) {
    auto some = ToIndexArrayAdvanced(1, 3, 10, 13);
    EXPECT_EQ(std::set(some.begin(), some.end()).size(), some.size());
    for (int index : some) EXPECT_TRUE(index >= 10 && index < 13);
    lengths.insert(some.size());
  }
  EXPECT_EQ(lengths, (std::set<size_t>{1, 2, 3}));
  EXPECT_TRUE(ToIndexArrayAdvanced(0, 0, 0, 5).empty());

  auto errorOf = [](int least, int most, int start, int end) {
    try {
      ToIndexArrayAdvanced(least, most, start, end);
    } catch (const std::invalid_argument& error) {
      return std::string(error.what());
    }
    return std::string("none");
  };
  EXPECT_EQ(errorOf(1, 6, 0, 5),
            "GENERATE_UNIQUE_RANDOM_INDEXES_FAILED:CANT_GENERATE:RANDOM_RANGE:5, C_MIN:1, C_MAX:6, S:0, E:5");
  EXPECT_EQ(errorOf(2, 1, 0, 5), "GENERATE_UNIQUE_RANDOM_INDEXES_FAILED:INVALID_ARGS:C_MIN:2, C_MAX:1, S:0, E:5");
}

TEST(Array, shuffles) {
  std::vector<int> empty, one = {1}, list = ToIndexArray(100);
  Shuffle(empty);
  Shuffle(one);
  EXPECT_EQ(one, std::vector{1});

  ListRandom() = Random(5);
  SystemExtension::RandomSeed(5);
  auto first = list, again = list;
  Shuffle(first);
  ListRandom() = Random(5);
  SystemExtension::RandomSeed(6);  // belongs to others
  Shuffle(again);
  EXPECT_NE(first, list);
  EXPECT_EQ(again, first);
}

TEST(Array, sortsAndCuts) {
  std::vector<std::pair<int, char>> list = {
      {2, 'a'},
      {1, 'b'},
      {2, 'c'},
      {1, 'd'},
      {0, 'e'}
  };
  auto byNumber = [](auto& a, auto& b) { return a.first - b.first; };
  InsertionSort(list, byNumber);
  EXPECT_EQ(list, (std::vector<std::pair<int, char>>{
                      {0, 'e'},
                      {1, 'b'},
                      {1, 'd'},
                      {2, 'a'},
                      {2, 'c'}
  }));
  EXPECT_EQ(Trim(list, 3, 1), (std::vector<std::pair<int, char>>{
                                  {2, 'a'}
  }));
  EXPECT_THROW(Trim(list, 3, 3), std::out_of_range);
  EXPECT_THROW(InsertionSort(static_cast<decltype(list)*>(nullptr), byNumber), NullArgument);
  EXPECT_THROW(InsertionSort(list, std::function<int(std::pair<int, char>, std::pair<int, char>)>()), NullArgument);
}
