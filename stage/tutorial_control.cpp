#include "stage/tutorial_control.h"

#include "app/overlays/fade.h"
#include "app/popups/view_control.h"
#include "app/ports/stage.h"
#include "app/scenes/scene_control.h"
#include "cards/book/card_book_control.h"
#include "net/commands/game.h"
#include "rhythm/ingame_view.h"
#include "settings/setting.h"
#include "stage/game_control.h"
#include "wallet/rewards/provide_control.h"
#include "wallet/user_control.h"

namespace {

using GameControl::PLAYMODE_TYPE;

constexpr DeviceNumber lessonDone{"INGAME_TUTORIAL_DONE"};

const bool isFilled = [] {
  Ports::TutorialControl_Step = [] { return int32_t(TutorialControl::Step()); };
  RhythmPorts::InGameTutorialDone = [] { TutorialControl::SetInGameTutorialDone(true); };
  return true;
}();

void LeaveForPlay(const char* caller, PLAYMODE_TYPE mode) {
  if (!SceneControl::SceneInstance()) throw InvalidOperation(fmt::format("{}:BAD_LOGIC", caller));
  SceneControl::IsTutorialBackbuttonLock = true;
  Fade::Out({0, 0, 0}, 1, [mode, asked = SceneControl::Generation()] {
    if (asked != SceneControl::Generation()) return;  // the game has gone elsewhere meanwhile
    ViewControl::IsEscapeTitle = true;
    IngameView::IsTutorialPlay = true;
    GameControl::PlayMode = mode;
    Setting::SetArtistLettering(0);
    Setting::SetArtistVoice(0);
    SceneControl::OpenScene(SCENE_TYPE::IngameLoading);
  });
}

}  // namespace

void TutorialControl::Open() { IsOpened = true; }
void TutorialControl::Close() { IsOpened = false; }

TutorialStep TutorialControl::Step() { return UserControl::TutorialStepValue(); }
void TutorialControl::SetStep(TutorialStep step) { UserControl::SetTutorialStepValue(step); }

bool TutorialControl::InGameTutorialDone() { return lessonDone() == 1; }
void TutorialControl::SetInGameTutorialDone(bool isDone) { lessonDone.Set(isDone); }

void TutorialControl::TutorialStepComplete(TutorialStep step, StepCompleted done) {
  auto onReply = [done](const Handle& reply, const std::vector<RecentProvide>& rewards) {
    if (!reply->isSucceed()) return done(reply->code(), {});
    auto list = ProvideControl::CreateList(rewards);
    CardBookControl::RegistWithProvideList(list, [=](int32_t result) { done(result, list); });
  };
  Game::tutorialStepComplete(onReply, int16_t(step));
}

bool TutorialControl::PlayInGameTutorial() {
  if (InGameTutorialDone()) return false;
  LeaveForPlay("PlayInGameTutorial", PLAYMODE_TYPE::Tutorial);
  return true;
}
bool TutorialControl::PlayTutorialAutoSync() {
  if (Step() > TutorialStep::NONE) return false;
  LeaveForPlay("PlayTutorialAutoSync", PLAYMODE_TYPE::AutoSync);
  return true;
}
