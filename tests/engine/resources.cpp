#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

int timesRead = 0;

struct Word : Asset {
  std::string text;
  // This shared reference alone keeps the following word in memory when nobody else holds it.
  Shared<Word> next;  // "a > b"
};
Shared<Asset> readWord(std::string_view name) {
  auto text = Resources::text(fmt::format("words/{}.txt", name));
  if (!text) return nullptr;
  if (*text == "broken") throw std::runtime_error("words/x.txt:1: nonsense");
  ++timesRead;
  auto word = std::make_shared<Word>();
  word->text = *text;
  // From "1 > two" the sign is found at 1, and what follows from 4 on, "two", is loaded through
  // the same cache. A word and its successor therefore count as two reads.
  if (auto sign = text->find(" > "); sign != text->npos) word->next = Resources::load<Word>(text->substr(sign + 3));
  return word;
}
Shared<Asset> standIn(std::string_view) {
  auto word = std::make_shared<Word>();
  word->text = "?";
  return word;
}
Resources::Kind<Word> words{readWord, standIn};

struct Written {  // what the log got
  std::vector<std::string> lines;
  // The listener captures this, so it is removed from the log before the lines it writes to are
  // gone.
  Delegate<void(LogLevel, const std::string&, const std::string&)> listener{
      [this](LogLevel, const std::string& text, const std::string&) { lines.push_back(text); }};
  Written() { Log::written.add(listener); }
  ~Written() { Log::written.remove(listener); }
};

}  // namespace

TEST(Resources, oneOfEachUntilNobodyHoldsIt) {
  ResourceFiles files{
      {"words/deep/one.txt", "1 > two"},
      {"words/two.txt",      "2"      }
  };
  Headless game;
  auto one = Resources::load<Word>("deep/one");
  // The name is only the last part of the path, but finding it takes the whole path.
  EXPECT_EQ(one->name, "one");
  EXPECT_EQ(Resources::find<Word>("deep/one"), one);
  EXPECT_EQ(Resources::loaded<Word>().size(), 2u);
  // The test holds the first word and that one holds the second, so neither may go here.
  Resources::unloadUnused();
  EXPECT_EQ(Resources::find<Word>("two"), one->next);

  one = nullptr;
  Resources::unloadUnused();  // the second goes with the first, which held it
  EXPECT_TRUE(Resources::loaded<Word>().empty());
  timesRead = 0;
  Resources::load<Word>("deep/one");
  EXPECT_EQ(timesRead, 2);
}

TEST(Resources, standIns) {
  ResourceFiles files{
      {"words/bad.txt", "broken"}
  };
  Headless game;
  Written log;
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Resources::load<Word>("none")->text, "?");
    EXPECT_EQ(Resources::load<Word>("bad")->text, "?");
    EXPECT_FALSE(Resources::find<Word>("none"));
    EXPECT_FALSE(Resources::find<Word>("bad"));
    Resources::unloadUnused();
  }
  EXPECT_TRUE(Resources::loaded<Word>().empty());
  EXPECT_EQ(log.lines,
            (std::vector<std::string>{"Word none has a stand-in", "Word bad can't be used: words/x.txt:1: nonsense",
                                      "Word bad has a stand-in"}));
}

TEST(Resources, staysInItsFolders) {
  ResourceFiles files{
      {"Data/build.json", "{}"            },
      {"..data",          "dots in a name"}
  };
  Headless game;
  // This file lies beside the resource folder and its path begins with the folder's whole path, so
  // comparing beginnings of paths would not be enough to keep it out.
  std::ofstream(Resources::folder.string() + ".secret") << "secret";
  auto name = Resources::folder.filename().string();
  EXPECT_EQ(Resources::text("Data/build.json"), "{}");
  EXPECT_EQ(Resources::text("..data"), "dots in a name");
  for (auto& outside :
       {"../" + name + ".secret", "Data/../../" + name + ".secret", Resources::folder.string() + ".secret",
        std::string("/etc/passwd"), std::string("Data"), std::string("..")})
    EXPECT_FALSE(Resources::text(outside)) << outside;
  std::filesystem::remove(Resources::folder.string() + ".secret");
}
