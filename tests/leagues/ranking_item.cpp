#include "leagues/ranking_item.h"

#include "leagues/league_popups.h"
#include "leagues/screens/lobby_league_view.h"
#include "leagues/weekly/league_tables.h"
#include "tests/support/signed_in_game.h"

// What a row of any ranking shows.

namespace {

std::string textOf(const Ref<Label>& label) { return label->object()->activeInHierarchy() ? label->text : ""; }

// "#1" is a laurel. Then the score, and the reward.
std::string shown(const RankingItem& row, RankingType type) {
  auto& look = *row.typeList.at(size_t(type));
  std::vector<std::string> parts;
  for (size_t i = 0; i < look.laurel.size(); i++)
    if (look.laurel[i]->activeInHierarchy()) parts.push_back(fmt::format("#{}", i + 1));
  for (auto& label : {look.noRanking, look.count, look.score, look.noRecord, row.reward.quantityText})
    if (auto text = textOf(label); !text.empty()) parts.push_back(text);
  if (look.effect1stObj->activeInHierarchy()) parts.push_back("star");
  return fmt::format("{}", fmt::join(parts, " "));
}

}  // namespace

TEST(RankingItem, whatARowShows) {
  using enum RankingPlace;
  using enum RankingType;
  SignedInGame game;
  auto popup =
      ViewControl::OpenPopup("Custom/Popup_StarLeague_Ranking", std::make_shared<StarLeagueRankingPopup::Params>())
          .as<StarLeagueRankingPopup>();
  game.run(0.5);
  struct {
    RankingPlace place;
    RankingType type;
    int32_t rank;
    double rate;
    int64_t score;
    const char *noRecord, *expected;
  } const cases[] = {
      {LOBBY_RANK,     None,    0,    0,    4'310'220, "",       "#1 4,310,220 X 12 star" },
      {LOBBY_RANK,     My,      2,    0,    0,         "",       "#3 0 X 12"              },
      {LOBBY_RANK,     None,    3,    0,    0,         "Nobody", "4 Nobody X 12"          },
      {LOBBY_RANK,     Promote, -1,   0,    7,         "Nobody", "- 7 X 12"               },
      {LOBBY_RANK_VIM, My,      1000, 12.5, 7,         "",       "1,001 7"                },
      {LOBBY_RANK_VIM, My,      1001, 12.5, 7,         "",       "12.5<size=20>%</size> 7"},
      {LOBBY_RANK_VIM, My,      1234, 0,    7,         "",       "1,235 7"                },
      {RANKING_RESULT, Degrade, 1,    0,    7,         "",       "#2 7"                   },
      {WORLD_RECORD,   None,    1,    0,    1LL << 33, "",       "#2 2 8,589,934,592"     },
  };
  auto& row = *popup->rankingItem;
  row.reward.parentObj->setActive(false);
  for (auto& c : cases) {
    RankingItemParams params;
    params.place = c.place;
    params.type = c.type;
    params.rank = c.rank;
    params.rate = c.rate;
    params.score = c.score;
    params.noRecord = c.noRecord;
    params.is1stEffect = true;
    params.rewardInfo = LeagueWeeklyRewardControl::FindDetailInfo(0, 0);
    row.Refresh(params);
    EXPECT_EQ(shown(row, c.type), c.expected);
    row.reward.parentObj->setActive(false);
  }
  bool isPressed = false;
  row.BindEvent(RankingItem::EVENT::PRESS,
                [&](int32_t, const Value& rank) { isPressed = std::get<int64_t>(rank) == 1; });
  row.OnPress();
  EXPECT_TRUE(isPressed);
}

// The panel that the lobby once had.
TEST(RankingItem, firstPlaceStandsAboveTheOthers) {
  SignedInGame game;
  auto canvas = Object::create("canvas", {}, true);
  canvas->add<Canvas>();
  auto panel = Layouts::make("Prefabs/League/LobbyLeague", canvas)->get<LobbyLeagueView>();
  auto fill = [](RankingItemParams& row, int32_t index) { row.rank = index; };
  panel->SetDataFirstRank(fill);
  panel->SetData({.timeFunc = {},
                  .leagueEndTime = {},
                  .count = 30,
                  .promote = 5,
                  .degrade = 5,
                  .rankingListViewRefreshHandler = fill});
  panel->UpdateRemainingTime(std::chrono::hours(26) + std::chrono::seconds(184));
  game.run(0.2);
  EXPECT_EQ(panel->remainingTime->text, "01:02:03:04");
  EXPECT_TRUE(panel->leagueClass->object()->activeSelf());
  EXPECT_FALSE(panel->leagueStarClass->object()->activeSelf());
  int touched = 0;
  panel->BindEvent(LobbyLeagueView::EVENT::FirstItem, [&](auto&&...) { touched += 1; });
  panel->BindEvent(LobbyLeagueView::EVENT::Item, [&](auto&&...) { touched += 10; });
  game.tap("firstLobbyLeagueCellView/touch");
  game.tap("scroller/Container/2/touch");
  EXPECT_EQ(touched, 11);
}
