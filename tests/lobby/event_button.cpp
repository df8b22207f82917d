#include "app/scenes/scene_view.h"
#include "lobby/screens/lobby_event_button.h"
#include "net/time_control.h"
#include "tests/support/signed_in_game.h"

namespace {

using namespace std::chrono_literals;
using enum LobbyEventButton::STATE;

Layouts::For<LobbyEventButton> drawn{"tests/EventButton"};

}  // namespace

TEST(LobbyEventButton, asksToBeRefreshedWhenItsTimeIsOver) {
  SignedInGame game;
  auto button =
      Layouts::make("tests/EventButton", SceneControl::SceneInstance()->SceneViewComponent->FirstCanvas()->object())
          ->get<LobbyEventButton>();
  int asked = 0;
  button->BindEvent(LobbyEventButton::EVENT::Refresh, [&](int32_t, const Value&) { ++asked; });
  struct Case {
    LobbyEventButton::STATE state;
    TimeSpan left;
    bool isPressable, isMarked, asks;
  } cases[] = {
      {Closed,  -1s, false, false, false},
      {Enabled, 1h,  true,  false, false},
      {New,     1h,  true,  true,  false},
      {Enabled, -1s, true,  false, true },
  };
  for (auto& c : cases) {
    asked = 0;
    button->Refresh(c.state, "soon", TimeControl::CurrentTime() + c.left);
    game.run(0.1);
    EXPECT_EQ(button->button->interactable(), c.isPressable);
    EXPECT_EQ(button->mark->activeSelf(), c.isMarked);
    EXPECT_EQ(asked > 1, c.asks) << "in every frame";
  }
}
