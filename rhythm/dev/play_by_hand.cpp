#include "data/config.h"
#include "device/audio/mini_audio.h"
#include "foundation/log.h"
#include "foundation/task_manager.h"
#include "rhythm/ingame_view.h"
#include "rhythm/ports.h"
#include "ui/screen/two_d_system.h"
#include "widgets/ui_camera.h"
#include "widgets/widget_position.h"

namespace {

// A play without the game around it. ./play --scene dev/play
// It goes on for ever: after the song, and at "songs", comes the chart with more lanes; at "retry" the same one.
class PlayByHand : public Component {
 public:
  Ref<IngameView> game;

  void whenCreated() override {
    Super::whenCreated();
    if (!seq_is_opened()) seq_open(2, 2, 2);
    auto warn = [](const std::string& text) { DebugX::LogWarning(text); };
    if (!MiniAudioCS::IsActivate())
      MiniAudioCS::StartUp([](const std::string& text) { DebugX::Log(text); }, warn, warn);
    if (!CoroutineTaskManager::Singleton()) {  // it outlives the songs, and tells of a window that grows
      auto tasks = Object::create("Tasks");
      tasks->add<CoroutineTaskManager>();
      tasks->add<ScreenResolutionChecker>();
    }
    WidgetPosition::Setup(1136, 640);
    ConfigControl::Open();
    Input::multiTouch = true;
    UICamera::EnableProcessTouch = false;
    IngameView::IsLogin = true;  // so the play can be lost
    if (!RhythmPorts::Headphone) RhythmPorts::Headphone = [] { return 3; };
    game->TestKey = next_;

    using enum IngameView::EVENT;
    for (auto event : {Clear, Lobby, SelectMusic}) game->AddEvent(event, {this, &PlayByHand::OnNext});
    for (auto event : {Retry, Restart, Error}) game->AddEvent(event, {this, &PlayByHand::OnAgain});
    game->AddEvent(Gameover, {this, &PlayByHand::OnGameOver});
  }
  void eachFrame() override {
    Super::eachFrame();
    MiniAudioCS::Update(float(Time::unscaledDelta()));
    if (Input::keyDown(Key::Back)) game->OnBack();
  }
  void whenPaused(bool isPaused) override { isPaused ? game->AppSuspend() : game->AppResume(); }
  FIELDS(PlayByHand, Component, game)

 private:
  static inline auto next_ = IngameView::DIFFICULT_MODE::Easy;

  void OnNext(int32_t, Ref<Object>) {
    next_ = IngameView::DIFFICULT_MODE((int32_t(next_) + 1) % 3);
    Scenes::load("dev/play");
  }
  void OnAgain(int32_t, Ref<Object>) { Scenes::load("dev/play"); }
  void OnGameOver(int32_t, Ref<Object>) { game->ShowGameOverPopup(); }
};
COMPONENT(PlayByHand)

}  // namespace
