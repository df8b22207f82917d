#pragma once
#include "app/scenes/scene_control.h"
#include "foundation/signal.h"

class StandInView;

// Plays every scene that has no class yet: it names itself, leads to all others, and shows the overlays. As the entry
// it waits for the server and for the title's picture and film, as the screen there needs them.
class StandInScene : public Scene {
 public:
  void OnOpen() override;
  void OnUpdate() override;
  void OnClose() override;
  void OnBack() override;

 private:
  Ref<StandInView> view_;
  std::shared_ptr<CancellableSignal> signal_;  // of the title's downloads
};

// For tests and tours of something else than the sign-in: while it lives, entry and title neither go on nor ask
// anything by themselves.
struct StandInStart {
  SceneControl::Stage<StandInScene> entry{SCENE_TYPE::Entry}, title{SCENE_TYPE::Title};
};
