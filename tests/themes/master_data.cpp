#include "content/pending.h"
#include "tests/support/test.h"
#include "themes/live_theme_data.h"

namespace {

// Rows ask for their files: the next game doesn't fetch them.
struct Rows : Headless {
  Rows() { AssetControl::ClearDownloadPaths(); }
  ~Rows() { AssetControl::ClearDownloadPaths(); }
};

template <class Row>
void openTable(std::vector<Row> rows) {
  std::vector<Shared<Row>> records;
  for (auto& row : rows) records.push_back(std::make_shared<Row>(row));
  Storage<int16_t, Row>::Open(records, [](auto& row) { return row.code; });
}

LiveThemeCardData card(int16_t code) {
  LiveThemeCardData row;
  row.code = code;
  row.emptyImageSmall = row.emptyImageLarge = row.liveThemeImageSmall = row.liveThemeImageLarge = row.artistBgImage =
      "http://x/a.png?v=1";
  return row;
}

}  // namespace

TEST(LiveThemeData, picturesThatCardsHave) {
  Rows game;
  auto cut = card(1), signedLarge = card(2), whole = card(3);
  cut.removeBGImageLarge = "http://x/b.png?v=1";
  signedLarge.liveThemeSignLarge = "http://x/c.png?v=1";
  struct Case {
    LiveThemeCardData row;
    size_t downloads;
    bool isSigned;
  } cases[] = {
      {whole,       5, false},
      {cut,         6, false},
      {signedLarge, 6, true }, // the small one is missing
  };
  for (auto& c : cases) {
    AssetControl::ClearDownloadPaths();
    LiveThemeCardDataControl::Data data(std::make_shared<LiveThemeCardData>(c.row));
    EXPECT_EQ(AssetControl::DownloadPathList()->size(), c.downloads);
    EXPECT_EQ(data.IsLiveThemeSign(), c.isSigned);
    EXPECT_FALSE(data.LiveThemeSignSmallImage());
  }
}

TEST(LiveThemeData, colourOfTheAura) {
  Rows game;
  struct Case {
    const char* text;
    Color32 color;
  } cases[] = {
      {"",         {184, 255, 241, 44}},
      {"11223344", {17, 34, 51, 68}   },
      {"pink",     {184, 255, 241, 44}},
  };
  for (auto& c : cases) {
    LiveThemeData row;
    row.liveThemeAuraColor = c.text;
    EXPECT_EQ(LiveThemeDataControl::Data(std::make_shared<LiveThemeData>(row)).LiveThemeAuraColor(), c.color) << c.text;
  }
}

TEST(LiveThemeData, whatIsSoldTogether) {
  Rows game;
  LiveThemePackageData row;
  row.liveThemeID = "[12,15]";
  row.liveThemeGifID = "broken";
  LiveThemePackageDataControl::Data package(std::make_shared<LiveThemePackageData>(row));
  EXPECT_EQ(package.LiveThemeCardList, (std::vector<int16_t>{12, 15}));
  EXPECT_TRUE(package.LiveThemeSoundList.empty());
  EXPECT_TRUE(package.LiveThemeLivePhotoList.empty());
}

TEST(LiveThemeData, twoCardsWithOneSoundEndTheMap) {
  Rows game;
  auto other = card(2), third = card(3);
  auto heard = card(1);
  heard.liveThemeSoundID = other.liveThemeSoundID = int16_t(7);
  openTable<LiveThemeCardData>({heard, other, third});
  EXPECT_THROW(LiveThemeCardDataControl::Open(), std::exception);
  EXPECT_TRUE(LiveThemeCardDataControl::Find(1));
  EXPECT_EQ(LiveThemeCardDataControl::FindAsSoundID(7), LiveThemeCardDataControl::Find(1));
  EXPECT_FALSE(LiveThemeCardDataControl::FindAsSoundID(8));
  EXPECT_FALSE(LiveThemeCardDataControl::Find(3));
  LiveThemeCardDataControl::Close();
  Storage<int16_t, LiveThemeCardData>::Close();
}
