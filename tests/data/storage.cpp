#include "data/storage.h"

#include "data/open_storage.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"

namespace {

struct Song : IAsset {
  std::string name;
  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<Song, IAsset>({
        {"name", &Song::name}
    });
    return list;
  }
};
using Songs = Storage<int16_t, Song>;

Shared<Song> song(int16_t code, std::string name = "") {
  auto made = std::make_shared<Song>();
  made->code = code, made->name = std::move(name);
  return made;
}
int16_t codeOf(const Song& s) { return s.code; }

std::string codes() {
  std::string all;
  for (int16_t code : Songs::Keys()) all += fmt::format("{} ", code);
  return all;
}

template <class F>
std::string errorOf(F run) {
  try {
    run();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "none";
}

}  // namespace

TEST(Tables, closed) {
  EXPECT_EQ(errorOf([] { Songs::Find(5); }), "Storage<Int16, Song>.Find(5) FAILED: NOT OPENED");
  EXPECT_EQ(errorOf([] { Songs::Contains(5); }), "Storage<Int16, Song>.Contains(5) FAILED: NOT OPENED");
  EXPECT_EQ(errorOf([] { Songs::Remove(5); }), "Storage<Int16, Song>.Remove(5) FAILED: NOT OPENED");
  EXPECT_EQ(errorOf([] { Songs::AddArray({}, codeOf); }),
            "Storage<Int16, Song>.AddArray(Song[], GetKeyCallback) FAILED: NOT OPENED");
  EXPECT_NE(errorOf([] { Songs::Add(5, song(5, "a")); }).find("\"name\""), std::string::npos);
  EXPECT_EQ(Songs::Count(), 0);
  EXPECT_FALSE(Songs::First());
  EXPECT_EQ(codes(), "");
  Songs::Close();
}

TEST(Tables, keepFirstOfEachKeyInOrder) {
  Headless game;
  LogLines log;
  Songs::Open({song(1, "first"), song(2), song(1, "later"), nullptr, song(3)}, codeOf);
  EXPECT_EQ(codes(), "1 2 3 ");
  EXPECT_EQ(Songs::Find(1)->name, "first");
  EXPECT_EQ(Songs::Find(4), nullptr);
  ASSERT_EQ(log.lines.size(), 5u);  // two for the missing record
  EXPECT_TRUE(log.lines[0].ends_with("EXCEPTION, IDX:2")) << log.lines[0];
  EXPECT_NE(log.lines[2].find("K:1, V:{"), std::string::npos) << log.lines[2];
  EXPECT_TRUE(log.lines[3].ends_with("EXCEPTION, IDX:3")) << log.lines[3];
  EXPECT_NE(errorOf([] { Songs::Add(2, song(2)); }).find("FAILED: DUPLICATE:"), std::string::npos);
  Songs::Close();
}

TEST(Tables, walksSurviveWhatHappensToTheTable) {
  Songs::Open({song(1), song(2), song(3)}, codeOf);
  auto second = Songs::First().Next();
  EXPECT_TRUE(Songs::Remove(2));
  EXPECT_EQ(second.Value()->code, 2);
  EXPECT_FALSE(second.Next() || second.Previous());
  EXPECT_EQ(Songs::First().Next().Key(), 3);

  std::string seen;
  for (auto record : Songs::Values()) {
    if (seen.empty()) Songs::Open({song(7)}, codeOf);
    seen += fmt::format("{} ", record->code);
  }
  EXPECT_EQ(seen, "1 3 ");
  EXPECT_EQ(codes(), "7 ");
  EXPECT_THROW(
      {
        for (auto record : Songs::Values()) Songs::Clear();
      },
      InvalidOperation);
  EXPECT_TRUE(Songs::IsOpened());
  Songs::Close();
}

TEST(Tables, closeByTag) {
  DisposeMap::Reset();
  Songs::Open({song(1)}, codeOf, "Account");
  Songs::Open({song(1)}, codeOf);  // a reply takes it over
  EXPECT_TRUE(DisposeMap::DisposeAllByTag("Account"));
  EXPECT_TRUE(Songs::IsOpened());
  EXPECT_TRUE(DisposeMap::DisposeAllByTag("Storage"));
  EXPECT_FALSE(Songs::IsOpened());
  EXPECT_FALSE(DisposeMap::DisposeAllByTag("Storage"));
  Songs::Open({song(1)}, codeOf, "Asset");
  DisposeMap::Reset();
  EXPECT_FALSE(DisposeMap::DisposeAllByTag("Asset"));
  EXPECT_TRUE(Songs::IsOpened());
  Songs::Close();
}

TEST(Tables, shippedOnes) {
  struct Case {
    std::string_view text;
    bool isRead;
    int32_t count;
  } cases[] = {
      {R"([{"code":1,"name":"a"},{"code":2,},])", true,  2},
      {"[]",                                      true,  0},
      {"",                                        false, 0},
      {R"({"code":1})",                           false, 0},
      {R"([{"code":1},{"code":70000}])",          false, 0},
  };
  for (auto& c : cases) {
    Headless game;
    LogLines log;
    EXPECT_EQ((OpenStorage<int16_t, Song>(c.text, codeOf)), c.isRead) << c.text;
    EXPECT_TRUE(Songs::IsOpened());
    EXPECT_EQ(Songs::Count(), c.count) << c.text;
    EXPECT_EQ(log.lines.size(), c.isRead ? 0u : 2u) << c.text;
  }
  Songs::Close();
}
