#include "app/ports/carddata.h"
#include "app/ports/cards.h"
#include "app/ports/lobby.h"
#include "app/ports/stage.h"
#include "app/viewdata/make_params.h"
#include "net/ports.h"
#include "tests/net/kept_ports.h"
#include "tests/support/test.h"

namespace {

Shared<DownloadPath> file(const std::string& name) {
  return std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "http://c/" + name, "/" + name);
}
std::string nameOf(const Shared<DownloadPath>& path) { return path ? path->FilePath().substr(1) : "-"; }

CardFacts cardOf(CardGrade grade, int32_t level = 5) {
  CardFacts card;
  card.imageLarge = file("large"), card.imageSmall = file("small");
  card.grade = grade;
  card.level = level;
  auto& type = card.themeType.emplace();
  type.frameLarge = file("frameLarge"), type.frameSmall = file("frameSmall");
  type.background = file("background");
  static const std::vector frames{file("anim0"), file("anim1")};
  type.backgroundAnim = frames;
  card.groupEmblem = file("emblem");
  card.themeName = file("theme"), card.artistName = file("artist");
  return card;
}

}  // namespace

TEST(ViewData, cards) {
  Headless game;
  auto material = cardOf(CardGrade::C);
  material.isMaterialCard = true;
  auto bare = cardOf(CardGrade::A);
  bare.themeType = {};
  struct Case {
    std::string_view name;
    CardFacts card;
    std::string large, small;  // photo, frame, emblem, background; photo, frame
    bool reflects;
    int32_t maxLevel;
  } cases[] = {
      {"B",        cardOf(CardGrade::B), "large frameLarge emblem background", "small frameSmall", false, 5 },
      {"A",        cardOf(CardGrade::A), "large frameLarge emblem background", "small frameSmall", true,  5 },
      {"R",        cardOf(CardGrade::R), "large frameLarge emblem background", "small frameSmall", true,  99},
      {"material", material,             "large - - -",                        "small -",          false, 5 },
      {"no type",  bare,                 "large - emblem -",                   "small -",          true,  5 },
  };
  using namespace ViewControl;
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    auto large = GetLargeCardViewData(&c.card, nullptr);
    auto small = GetSmallCardViewData(&c.card, nullptr, true);
    EXPECT_EQ(fmt::format("{} {} {} {}", nameOf(large.photoPath), nameOf(large.tierPath), nameOf(large.emblemPath),
                          nameOf(large.backgroundPath)),
              c.large);
    EXPECT_EQ(fmt::format("{} {}", nameOf(small.photoPath), nameOf(small.tierPath)), c.small);
    EXPECT_EQ(large.useReflection, c.reflects);
    EXPECT_EQ(small.maxLevel, c.maxLevel);
    EXPECT_TRUE(small.isStencil);
    EXPECT_FALSE(SetCardSmall(c.card, false).useReflection);
  }

  ArtistFacts artist{.emptyLarge = file("emptyLarge"), .emptySmall = file("emptySmall"), .isUnExposed = true};
  auto empty = GetSmallCardViewData(nullptr, &artist, false);
  EXPECT_EQ(nameOf(empty.photoPath), "emptySmall");
  EXPECT_EQ(empty.tier, CardGrade::NON);
  EXPECT_TRUE(empty.isUnExpose);
  auto missing = GetSmallCardViewDataForCardData(nullptr, cardOf(CardGrade::S), true);
  EXPECT_TRUE(missing.isGray && missing.isStencil && missing.tier == CardGrade::NON);

  std::vector<Shared<DownloadPath>> files;
  ExtractLargeImagePath(files, cardOf(CardGrade::S));
  std::string names;
  for (auto& path : files) names += nameOf(path) + " ";
  EXPECT_EQ(names, "emblem large artist theme background frameLarge anim0 anim1 ");
}

TEST(ViewData, prism) {
  Headless game;
  KeptPorts ports;
  auto card = cardOf(CardGrade::S);
  card.isPrism = true;
  card.prism = CardPrism{
      .imageLarge = file("prism"), .imageSmall = {}, .spriteLarge = std::make_shared<Sprite>(), .spriteSmall = {}};
  auto shipped = ViewControl::GetLargeCardViewData(&card, nullptr);
  EXPECT_TRUE(shipped.prismSprite && !shipped.prismPath);
  card.prism->ServerDataUse = true;
  auto downloaded = ViewControl::GetLargeCardViewData(&card, nullptr);
  EXPECT_TRUE(!downloaded.prismSprite && downloaded.prismPath);

  ports.port(Ports::InventoryControl_Limits) = [] { return Ports::CardLimits{.MaxCardScore = 1000}; };
  EXPECT_EQ(ViewControl::GetCardStatInfoViewData(&card)->maxCardScore, 1100);
  auto full = cardOf(CardGrade::R, 99);
  EXPECT_EQ(ViewControl::GetCardStatInfoViewData(&full)->scoreAmount, 1);
  EXPECT_FALSE(ViewControl::GetCardStatInfoViewData(nullptr));
}

TEST(ViewData, albums) {
  Headless game;
  KeptPorts ports;
  ports.port(Ports::GameControl_SelectedDifficult) = [] { return 2; };
  ports.port(Ports::GameControl_IsAllSuperPerfectCleared) = [](int32_t music, int32_t) { return music == 7; };
  AlbumItemViewParams params;
  for (auto [code, difficult] : {
           std::pair(7, 3), {8, 2}
  }) {
    MusicFacts music;
    music.code = code;
    ViewControl::GetAlbumItemViewData(music, params);
    EXPECT_EQ(params.difficult, difficult);
  }
}

// A row that is used again keeps what its kind of ranking doesn't say.
TEST(ViewData, rankings) {
  Headless game;
  KeptPorts ports;
  ports.port(DataPorts::UserNickname) = [] { return std::string("Me"); };
  ports.port(Ports::ProfileControl_Find) = [](int32_t code) { return file(std::to_string(code)); };
  User user;
  user.nickname = "Other";
  user.profileCode = 4;
  Ranking ranking(user);
  ranking.Rank = 2;
  RankingItemParams row;
  using namespace ViewControl;
  GetRankingItemViewData(&ranking, {.type = RankingType::My, .isPromote = true}, row);
  EXPECT_EQ(row.nickname + " " + nameOf(row.profilePath), "Me -");  // nobody is signed in
  EXPECT_TRUE(row.isMy && row.isPromote && !row.color);
  ports.port(NetPorts::IsVimbrelLeague) = [] { return true; };
  GetArenaRankingItemViewData(&ranking, {.type = RankingType::None}, row);
  EXPECT_EQ(row.nickname + " " + nameOf(row.profilePath), "Other 4");
  EXPECT_TRUE(row.isMy && row.isPromote && row.color == VIMBREL_LEAGUE_COLOR);
  EXPECT_EQ(row.leagueType, LeagueType::Arena);
  EXPECT_EQ(row.rank, 2);
  ports.port(Ports::GroupControl_EmblemImagePath) = [](int32_t) { return file("emblem"); };
  std::vector<Shared<DownloadPath>> paths;
  ranking.User->ExtractPath(paths);  // what a row downloads ahead
  ASSERT_EQ(paths.size(), 2u);
  EXPECT_EQ(nameOf(paths[0]) + " " + nameOf(paths[1]), "4 emblem");
  GetRankingItemViewData(nullptr, {.type = RankingType::Degrade}, row);
  EXPECT_EQ(row.type, RankingType::Degrade);
}

TEST(ViewData, liveThemes) {
  Headless game;
  LiveThemeFacts theme;
  theme.isHave = theme.isNew = true;
  theme.imageSmall = file("small"), theme.imageLarge = file("large"), theme.removeBGImageLarge = file("cut");
  theme.emptySmall = file("emptySmall"), theme.emptyLarge = file("emptyLarge"), theme.memberEmpty = file("member");
  theme.signSmall = file("signSmall"), theme.signLarge = file("signLarge"), theme.artistName = file("artist");
  auto missing = theme;
  missing.isHave = false;
  auto filmed = theme;
  filmed.backgroundVideo = file("film");
  using namespace ViewControl;
  auto shown = [](const LiveThemeCardViewParams& params) {
    return fmt::format("{} {}{}{}", nameOf(params.photoPath), nameOf(params.signaturePath),
                       params.isFrame ? " frame" : "", params.isFrameHide ? " hidden" : "");
  };
  EXPECT_EQ(shown(GetSmallLiveThemeViewData(theme)), "small signSmall frame");
  EXPECT_TRUE(GetSmallLiveThemeViewData(theme).isNew);
  EXPECT_EQ(shown(GetSmallLiveThemeViewData(missing)), "emptySmall -");
  EXPECT_EQ(shown(GetSmallLiveThemeViewDataEmpty(theme)), "emptySmall -");
  EXPECT_EQ(shown(GetSmallEmptyLiveThemeViewData(theme)), "member - hidden");
  EXPECT_EQ(shown(GetLargeLiveThemeViewData(theme)), "large signLarge frame");
  EXPECT_EQ(shown(GetLargeLiveThemeViewData(missing)), "emptyLarge -");
  EXPECT_EQ(shown(GetLargeLiveThemeViewData(filmed)), "cut signLarge frame");
  EXPECT_EQ(GetLargeLiveThemeViewData(filmed).backgroundViedeoPath, "/film");
  EXPECT_EQ(GetLargeLiveThemeViewData(theme).backgroundViedeoPath, "");
}
