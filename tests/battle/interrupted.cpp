#include "app/system_control.h"
#include "rhythm/ingame_view.h"
#include "rhythm/screens/ingame_menus.h"
#include "tests/battle/battle_game.h"
#include "tools/tours/performer.h"

// A battle can't be paused, but its player may be away. His play waits for him, and comes to its end.
TEST(BattleInterrupted, goesOnWhereItStood) {
  using STATE = IngameView::STATE;
  auto away = [](BattleGame& game) {
    game.setPaused(true);
    for (int i = 0; i < 36; ++i) game.step(0.25);
    game.setPaused(false);
  };
  auto call = [](BattleGame& game) {
    SystemControl::OnAudioInterruptBegin();
    game.run(3);
    SystemControl::OnAudioInterruptEnd();
  };
  auto otherWindow = [](BattleGame& game) {
    App::focused(false);
    game.run(3);
    App::focused(true);
  };
  struct Case {
    const char* name;
    STATE state;
    double sec;  // of the song
    std::function<void(BattleGame&)> interrupt;
    double passes;  // of the song meanwhile
  } cases[] = {
      {"away for longer than the song lasts", STATE::Running, 5, away,                                   0  },
      {"a call in the countdown",             STATE::Intro,   0, call,                                   0  },
      {"in another window",                   STATE::Running, 5, otherWindow,                            3  },
      {"one frame for the rest of the song",  STATE::Running, 5, [](BattleGame& game) { game.step(4); }, 3.5},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.name);
    BattleGame game;
    ASSERT_NO_FATAL_FAILURE(game.meet());
    ASSERT_TRUE(game.runUntil([&] { return IngameView::Instance && IngameView::Instance->State == c.state; }, 60));
    auto view = IngameView::Instance;
    Performer(game).Play(c.sec);
    double before = view->Sequencer->Sec();
    c.interrupt(game);
    EXPECT_NEAR(view->Sequencer->Sec(), before + c.passes, 0.3);
    EXPECT_FALSE(view->Menus->IsShown());
    EXPECT_TRUE(game.reaches(SCENE_TYPE::MusicBattleResult, 60));
    EXPECT_FALSE(PVPGameServer::OnErrorDisconnect);
  }
}
