#include "tests/content/pipeline.h"

#include "data/ports.h"

namespace {

const ContentControl pictures{
    "GameControl",
    [] {
      for (auto& [name, picture] : Pipeline::pictures)
        AssetControl::AddDownloadPath(std::make_shared<DownloadPath>(
            picture.type, Pipeline::urlOf(name), AssetPathControl::PATH_FOLDER_DOCUMENT + Pipeline::pathOf(name),
            fmt::format("v={}", picture.version), true));
    },
    [] {}};

}  // namespace

TEST_F(Pipeline, freshMachine) {
  pack("common", {"000", "001", "002", "003", "004", "005"}, 20);
  pack("en", {"006", "007"});
  EXPECT_TRUE(install());
  EXPECT_EQ(states, "None Network OpenStorage OpenContents Done FirstDownload UnZip Download Done");
  EXPECT_EQ(wrongFiles(), "");
  EXPECT_EQ(requests("media"), 2);
  EXPECT_FALSE(std::filesystem::exists(folder + "packing"));
  EXPECT_EQ(AssetControl::InstalledAssetVersion(), 1);
  EXPECT_FALSE(AssetControl::IsUpdating() || AssetControl::IsFirstDownload());

  // The second start fetches nothing.
  auto before = requests();
  AssetControl::Close();
  NetworkControl::Close();
  restart();
  connect();
  EXPECT_TRUE(install());
  EXPECT_EQ(states, "None Network OpenStorage Done");
  EXPECT_EQ(requests(), before);
}
