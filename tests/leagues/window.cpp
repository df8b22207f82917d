#include "app/background/video_control.h"
#include "leagues/league_assist.h"
#include "leagues/players/league_user_info_assist.h"
#include "leagues/screens/league_popup.h"
#include "leagues/vimbrel/star_league_reward_assist.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "leagues/weekly/screens/league_ranking_popup.h"
#include "settings/local_notice_control.h"
#include "tests/support/allocations.h"
#include "tests/support/signed_in_game.h"

// The league's window, and the popups around it.

namespace {

constexpr auto name = "Popup_League_Weekly";

struct Window : SignedInGame {
  int closed = 0;

  Window() {  // three rivals, and fillers behind them
    setRivals(3);
    EXPECT_EQ(answerOf(&LeagueControl::GetRank), 1000);
  }
  void open(LeagueType type = {}) {
    LeagueAssist::Open([this] { closed++; }, type);
    await(name);
  }
  static std::string front() {
    auto popup = Popup::Focused();
    return popup && popup->IsOpened() ? popup->object()->name : "";
  }
  Ref<LeaguePopup> popup() { return Popup::Focused().as<LeaguePopup>(); }
};

}  // namespace

TEST(LeagueWindow, tapsOnItsRows) {
  Window game;
  game.open();
  game.tapOn("Popup_League_Weekly/Container/4/touch");  // a filler
  game.run(0.5);
  EXPECT_EQ(game.front(), name);
  game.tapOn("Popup_League_Weekly/Container/0/touch");
  game.await("Popup_League_UserInfo");
  game.back();
  game.run(0.5);
  EXPECT_EQ(game.front(), name);

  size_t errors = game.errors().size();
  auto stranger = Object::create("stranger");
  game.popup()->weeklyLeague->DoEvent(LeagueTabView::EVENT::Item, stranger);
  EXPECT_EQ(game.errors().size(), errors + 1);
  EXPECT_EQ(game.front(), name);
  EXPECT_EQ(game.closed, 0);
  game.back();
  game.run(0.2);
  EXPECT_EQ(game.closed, 1);
}

TEST(LeagueWindow, songsOfTheWeek) {
  Window game;
  game.open();
  auto songs = [&] { return game.popup()->weeklyLeague->weeklyRecord->recordSlots; };
  EXPECT_FALSE(songs().at(0)->button->interactable());  // nothing was played yet
  game.popup()->OnX();
  game.player([](auto& player, auto& world) {
    player.list("weeklyLeague", "scores")
        .push_back(Json::Object{
            {"code",      1          },
            {"score",     700'000    },
            {"updatedAt", world.now()}
    });
  });
  EXPECT_EQ(game.answerOf(&LeagueControl::GetRank), 1000);
  game.open();
  EXPECT_TRUE(songs().at(0)->button->interactable());
  EXPECT_FALSE(songs().at(1)->button->interactable());
  EXPECT_EQ(songs().at(0)->score->text, "700,000");
  game.tapOn("Popup_League_Weekly/weeklyRecord/list/1");
  EXPECT_TRUE(game.runUntil([] { return SceneControl::SceneId() == SCENE_TYPE::SelectMusic; }));
  EXPECT_EQ(game.closed, 1);  // the second time it leads on
}

TEST(LeagueWindow, opensOnTheVimbrelLeague) {
  Window game;
  game.open(LeagueType::VimbrelLeague);
  auto popup = game.popup();
  EXPECT_FALSE(popup->weeklyLeague->object()->activeSelf());
  EXPECT_TRUE(popup->vimbrelLeague->object()->activeSelf());
  EXPECT_FALSE(popup->arena->object()->activeSelf());
  for (auto& song : popup->vimbrelLeague->vimbrelRecord->recordSlots) EXPECT_FALSE(song->button) << "it leads nowhere";
  game.tapOn("Popup_League_Weekly/btnRewardInfo");
  game.await("Popup_StarLeague_Reward");
  game.tapOn("Popup_StarLeague_Reward/btnOk");
  game.tapOn("Popup_League_Weekly/btnX");
  EXPECT_EQ(game.closed, 1);
}

// The countdown writes when the second changes, and in between nothing is made.
TEST(LeagueWindow, standsStillWithoutAllocations) {
  Window game;
  LocalNoticeControl::Close();  // its strip and the film behind the screens go on by themselves
  VideoControl::Instance()->Close();
  game.open();
  game.run(70);  // until whatever grows has its size
  auto secondsLeft = [] { return (LeagueControl::EndTime() - TimeControl::CurrentTime()) / std::chrono::seconds(1); };
  int64_t made = 0, frames = 0;
  for (int i = 0; i < 1000; ++i) {
    auto left = secondsLeft();
    auto before = allocations();
    game.step();
    if (secondsLeft() == left) made += allocations() - before, frames++;
  }
  EXPECT_GT(frames, 900);
  EXPECT_EQ(made, 0);
}

TEST(LeagueWindow, nothingPilesUp) {
  Window game;
  auto openEach = [&] {
    std::function<void()> openings[] = {
        [&] { LeagueAssist::Open([] {}); },
        [&] { LeagueAssist::Open([] {}, LeagueType::VimbrelLeague); },
        [&] { LeagueRewardInfoAssist::Open([] {}); },
        [&] { StarLeagueRewardAssist::Open([] {}); },
        [&] { LeagueControl::OnWeeklyLeague(); },
        [&] { LeagueUserInfoAssist::Open(101, LeagueUserInfoAssist::TYPE::Weekly, [](bool) {}); },
    };
    for (auto& open : openings) {
      open();
      ASSERT_TRUE(game.runUntil([] { return !Window::front().empty() && !LoadingIndicator::IsActive(); }));
      Popup::Focused()->OnX();
      game.run(0.15);
    }
  };
  auto components = [&] { return game.run(1), findAll<Component>(true).size(); };
  auto textures = [] { return Resources::loaded<Texture>().size(); };
  for (int i = 0; i < 2; i++) openEach();
  auto before = components(), pictures = textures();
  constexpr int rounds = 25;
  for (int i = 0; i < rounds; i++) openEach();
  EXPECT_EQ(components(), before);
  EXPECT_LT(textures(), pictures + rounds);  // a late one may come, but not one each time
  EXPECT_EQ(Popup::OpenCount(), 0);
  EXPECT_TRUE(game.errors().empty()) << game.errors().front();
}

// The list of the window, the final ranking and the older window mark the same places.
TEST(LeagueWindow, zonesAgree) {
  Window game;
  auto shown = [](const std::vector<Ref<Object>>& up, const std::vector<Ref<Object>>& down) {
    std::string zones;
    for (size_t i = 0; i < up.size(); i++) zones += up[i]->activeSelf() ? '+' : down[i]->activeSelf() ? '-' : ' ';
    return zones;
  };
  auto& rules = *Storage<int16_t, LeagueWeeklyInfoData>::Find(0);
  for (auto [promote, degrade] : {
           std::pair<int16_t, int16_t>{0, 0 },
            {5, 0 },
            {0, 5 },
            {3, 4 },
            {1, 19}
  }) {
    rules.promote = promote;
    rules.degrade = degrade;
    std::string expected;
    for (int32_t place = 0; place < 20; place++) {
      auto zone = ZoneOf(place, 20, promote, degrade);
      expected += zone == LeagueZone::Promote ? '+' : zone == LeagueZone::Degrade ? '-' : ' ';
    }
    LeagueControl::OnWeeklyLeague();
    game.run(0.3);
    std::vector<Ref<Object>> marks[2];
    for (int32_t place = 1; place <= 20; place++) {
      auto row =
          Popup::Focused()->object()->find(fmt::format("popupBase/contentsBase/rows/viewport/content/{}", place));
      marks[0].push_back(row->find("promoteIcons"));
      marks[1].push_back(row->find("degradeIcons"));
    }
    EXPECT_EQ(shown(marks[0], marks[1]), expected);
    Popup::Focused()->OnX();

    auto params = std::make_shared<LeagueRankingPopup::Params>();
    params->promote = promote;
    params->degrade = degrade;
    params->itemParams.resize(20);
    auto result = ViewControl::OpenPopup("Custom/Popup_League_Ranking", params).as<LeagueRankingPopup>();
    game.run(0.3);
    EXPECT_EQ(shown(result->promoteIcons, result->degradeIcons), expected);
    result->OnX();

    game.open();
    auto& list = *game.popup()->weeklyLeague->scroller;
    for (int32_t place : {0, 4, 10, 19}) {
      list.JumpTo(place, list.snapSettings, 0);
      game.step();
      auto cells = list.object()->allInChildren<WeeklyLeagueCellView>();
      auto found = std::ranges::find_if(cells, [=](auto& each) { return each->dataIndex == place; });
      ASSERT_NE(found, cells.end()) << place;
      auto& cell = *found;
      char zone = cell->promo->activeSelf() ? '+' : cell->degrade->activeSelf() ? '-' : ' ';
      EXPECT_EQ(zone, expected[size_t(place)]) << place;
    }
    game.popup()->OnX();
    game.run(0.2);
  }
}
