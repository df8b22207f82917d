#include "net/time_control.h"
#include "tests/battle/duel_stage.h"
#include "tests/support/demo_tables.h"
#include "tests/support/started_game.h"

namespace {

using Server = PVPGameServer;
using Effect = LaneEffects::LANE_EFFECT;

constexpr int32_t speedUp = 100, fadeOut = 102, bomb = 103;

struct Duel : GameWithServer, DuelStage {
  DemoTables tables{server};
  Duel() : DuelStage(static_cast<Headless&>(*this)) {}

  void strike(int32_t code, int32_t level = 0) {
    hear(fmt::format(R"(["itemStatus",{{"owner":2,"status":3,"code":{},"level":{}}}])", code, level));
  }
  int count(std::string_view what) const {
    return int(std::ranges::count_if(line->told, [&](auto& text) { return text.find(what) != text.npos; }));
  }
  static std::string told(std::string_view status) { return fmt::format(R"(\"status\":\"{}\")", status); }
};

}  // namespace

// An item of the opponent's strikes three seconds after it was thrown. The demo's faster notes last 5 s, hidden ones 4
// s, a shield 3 s.
TEST(BattlePlay, whatTheOpponentThrows) {
  struct Thrown {
    double at;
    int32_t code, level = 0;
  };
  struct Seen {
    double at;
    Effect effect;
    int32_t level = 0;
  };
  struct Case {
    const char* name;
    std::vector<Thrown> thrown;
    double shieldAt;
    std::vector<Seen> seen;
    int blocked;
  } cases[] = {
      {"an item",
       {{0, speedUp}},
       -1,
       {{2.7, Effect::NONE}, {3.4, Effect::SPEED_UP}, {7.7, Effect::SPEED_UP}, {8.4, Effect::NONE}},
       0                                                                                                                   },
      {"a later one takes its place",
       {{0, speedUp}, {4, fadeOut}},
       -1,
       {{6.7, Effect::SPEED_UP}, {7.4, Effect::FADE_OUT}, {8.4, Effect::FADE_OUT}, {11.4, Effect::NONE}},
       0                                                                                                                   },
      {"a bomb stands beside it",          {{0, speedUp}, {1, bomb}}, -1, {{4.6, Effect::SPEED_UP}, {8.4, Effect::NONE}}, 0},
      {"the shield is up when it strikes", {{0, speedUp}},            2,  {{3.4, Effect::NONE}},                          1},
      {"the shield was up too early",      {{1, speedUp}},            0,  {{4.4, Effect::SPEED_UP}},                      0},
      {"one that nobody knows",            {{0, 7}},                  -1, {{3.4, Effect::SPEED_UP}},                      0},
      {"levels that there aren't",
       {{0, fadeOut, 7}, {2, speedUp, -1}},
       -1,
       {{3.4, Effect::FADE_OUT, 1}, {5.4, Effect::SPEED_UP, 0}},
       0                                                                                                                   },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Duel game;
    game.battle->Init();
    auto thrown = c.thrown.begin();
    double shieldAt = c.shieldAt < 0 ? 1e9 : c.shieldAt, now = 0;
    for (auto& seen : c.seen) {
      for (; now < seen.at; now += 0.05) {
        for (; thrown != c.thrown.end() && thrown->at <= now; ++thrown) game.strike(thrown->code, thrown->level);
        if (shieldAt <= now) game.battle->OnPlayerShieldUse(), shieldAt = 1e9;
        game.run(0.05);
      }
      EXPECT_EQ(game.view->SpecialEffects.Speed, seen.effect) << seen.at;
      EXPECT_EQ(game.view->SpecialEffects.Fade, seen.effect) << seen.at;
      EXPECT_EQ(game.battle->ItemFadeLevel(), seen.level) << seen.at;
    }
    EXPECT_EQ(game.count(R"(\"status\":4)"), c.blocked);
  }
}

TEST(BattlePlay, shieldsRunOut) {
  Duel game;
  game.battle->Init();
  auto shields = [&] { return game.count(R"(\"code\":104)"); };
  game.battle->OnPlayerShieldUse();
  game.battle->OnPlayerShieldUse();  // one is up
  game.run(0.3);
  EXPECT_EQ(shields(), 1);
  for (int i = 0; i < 4; ++i) {
    game.run(3.5);
    game.battle->OnPlayerShieldUse();
  }
  game.run(0.3);
  EXPECT_EQ(shields(), 3);  // there were three
}

TEST(BattlePlay, thePlayersItemShowsAtTheOpponent) {
  Duel game;
  game.battle->Init();
  for (int i = 0; i < 20; ++i) game.battle->SetJudgementNote(Note::JUDGEMENT::SuperPerfect);
  game.run(0.1);  // it is on its way
  game.battle->OnUseItem();
  auto isShown = [&] { return game.battle->enemyStatusView->slots[0].root->activeSelf(); };
  game.run(2.5);
  EXPECT_EQ(game.count(R"("itemStatus")"), 1);
  EXPECT_FALSE(isShown());
  game.run(1);
  EXPECT_TRUE(isShown());
  game.run(5);
  EXPECT_FALSE(isShown());
}

// What the server hears each half second: that the player waits, how he plays, how he has done.
TEST(BattlePlay, heartbeats) {
  Duel game;
  game.battle->Init();
  Server::StartTime = TimeControl::CurrentTime() + std::chrono::milliseconds(1200);
  game.battle->OnSyncStart(Server::GetStartSyncSeconds());
  game.run(1.8);
  EXPECT_EQ(game.count(game.told("waiting")), 3);
  for (int32_t no : {4, 5, 6}) game.battle->SetNoteInfo({.no = no, .status = no == 5 ? 0 : 3});
  game.run(1);
  EXPECT_EQ(game.count(game.told("play")), 2);
  auto batch = std::ranges::find_if(game.line->told, [](auto& text) { return text.find(R"(\"no\":4)") != text.npos; });
  ASSERT_NE(batch, game.line->told.end());
  EXPECT_LT(batch->find(R"(\"no\":4)"), batch->find(R"(\"no\":5)"));
  EXPECT_LT(batch->find(R"(\"no\":5)"), batch->find(R"(\"no\":6)"));
  EXPECT_NE(batch->find(R"(\"missed\":true)"), batch->npos);
  EXPECT_EQ(game.count(R"(\"missed\":true)"), 1);

  game.battle->OnGameEnd();
  game.run(1.2);
  EXPECT_EQ(game.count(game.told("result")), 2);
  game.hear(R"(["result",{"result":[{"owner":1,"miss":0,"good":0,"perfect":0,"sperfect":9,"score":90,"bonusScore":0,)"
            R"("time":1},{"owner":2,"miss":0,"good":0,"perfect":0,"sperfect":8,"score":80,"bonusScore":0,"time":1}],)"
            R"("winner":2,"loser":1,"changeRankUsers":null,"rewards":[]}])");
  game.run(3);
  EXPECT_FALSE(Server::IsActive());
  EXPECT_FALSE(Server::OnErrorDisconnect);
  EXPECT_LE(game.count(game.told("result")), 3);
  EXPECT_FALSE(game.battle->IsFinish());
  game.battle->SetNotePlayEnd(true);
  EXPECT_TRUE(game.battle->IsFinish());
}

// After the line is lost nothing is sent, and the play ends when its notes do.
TEST(BattlePlay, goesOnWithoutItsServer) {
  struct Case {
    const char* name;
    std::function<void(Duel&)> lose;
    bool goesOnTelling;
  } cases[] = {
      {"refused before the play has begun",
       [](auto& game) {
         game.hear(R"(["reject",{"code":-403,"event":"","disconnect":true}])");
         game.run(0.3);
         game.battle->Init();
       },                                                                                                            false},
      {"cut",                               [](auto& game) { game.battle->Init(), game.line->news.push_back("1"); }, false},
      {"a word that can't be read",         [](auto& game) { game.battle->Init(), game.hear(R"(["play",{}])"); },    true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    Duel game;
    c.lose(game);
    game.run(1);
    game.line->told.clear();
    game.run(2);
    EXPECT_EQ(game.count("heartbeat") > 0, c.goesOnTelling);
    game.battle->OnGameEnd();
    game.run(4);
    game.battle->SetNotePlayEnd(true);
    EXPECT_TRUE(game.battle->IsFinish());
    game.battle->object()->destroy();
    game.run(0.1);
    EXPECT_FALSE(Server::IsActive());
  }
}

// Each whole second once, and the digits end at 9.
TEST(BattlePlay, countsDown) {
  Duel game;
  auto& view = *game.battle->syncView;
  std::string digits;
  view.counted = [&] { digits += '.'; };
  view.SetSync(12.4f);
  std::string last;
  for (int i = 0; i < 300 && !view.ShowSyncScreen(); ++i) {
    game.run(0.05);
    auto now = view.uIText->SpriteName().Text();
    if (now != last) digits += now.back();
    last = now;
  }
  EXPECT_EQ(std::ranges::count(digits, '.'), 13);
  std::erase(digits, '.');
  EXPECT_EQ(digits, "9876543210");
}
