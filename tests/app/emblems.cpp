#include <fstream>

#include "app/overlays/emblem_info.h"
#include "content/loading/www_file.h"
#include "tests/app/popup_stage.h"
#include "tests/support/folder.h"

// The list of emblems that the device keeps for its next start.

namespace {

constexpr auto header = "first,\nsecond\nid,code,index,url\n";

struct Emblems : testing::Test {
  PopupStage stage;
  Folder folder;
  std::string csv = folder.path / "kept/loading.csv";

  Emblems() { EmblemInfo::SetPaths(folder.path.string() + "/", csv); }

  void write(const std::string& rows) {
    std::filesystem::create_directories(folder.path / "kept");
    std::ofstream(csv) << header << rows;
  }
  std::string kept() {
    std::ifstream in(csv);
    return std::string(std::istreambuf_iterator(in), {});
  }
  static std::string order() {
    std::string text;
    for (auto& emblem : EmblemInfo::OrderList()) text += fmt::format("{}:{} ", emblem->code, emblem->index);
    return text;
  }
  bool build() {
    EmblemInfo::BuildEmblemsRuntime(std::make_shared<CancellableSignal>());
    return stage.game.runUntil([] { return EmblemInfo::IsLoaded(); }, 3);
  }
  bool update(std::optional<std::string> version, std::initializer_list<int16_t> places) {
    std::vector<Shared<EmblemInfo>> emblems;
    for (auto place : places)
      emblems.push_back(std::make_shared<EmblemInfo>("group", 100 + place, place, "file:///nowhere,.png?v=1"));
    bool isDone = false;
    EmblemInfo::UpdateNewEmblems(std::make_shared<CancellableSignal>(), version, emblems, [&] { isDone = true; });
    return stage.game.runUntil([&] { return isDone; }, 3);
  }
};

}  // namespace

TEST_F(Emblems, areReadInTheirOrder) {
  write("a,1,7,file:///a.png\nb,2,2,file:///b.png\n,3,3,file:///c.png\nd,-1,4,file:///d.png\ne,5,5,file:///e.png\n");
  EXPECT_TRUE(build());
  EXPECT_EQ(order(), "2:0 5:1 1:2 ");
  write("a,1\n");
  EXPECT_FALSE(build()) << "a broken file shows nothing new";
  EXPECT_EQ(order(), "2:0 5:1 1:2 ");
}

TEST_F(Emblems, areKeptByTheVersionOfTheirTable) {
  write("a,1,0,file:///a.png\n");
  ASSERT_TRUE(build());
  EXPECT_TRUE(update("v1", {7, 2, 5}));
  EXPECT_EQ(order(), "102:2 105:5 107:7 ");
  std::string expected = std::string(header) +
                         "group,102,0,\"file:///nowhere,.png?v=1\"\ngroup,105,1,\"file:///nowhere,.png?v=1\"\n"
                         "group,107,2,\"file:///nowhere,.png?v=1\"\n";
  EXPECT_EQ(kept(), expected);
  EXPECT_TRUE(update("v1", {3}));
  EXPECT_EQ(kept(), expected) << "the same version";
  EXPECT_EQ(order(), "103:3 ") << "shown all the same";
  EXPECT_TRUE(update(std::nullopt, {4}));
  EXPECT_EQ(kept(), expected) << "no version";
  EXPECT_TRUE(update("v2", {4}));
  EXPECT_NE(kept(), expected);
  EXPECT_TRUE(build());
  EXPECT_EQ(order(), "104:0 ");
}
