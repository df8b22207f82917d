#pragma once
#include "app/scenes/scene_type.h"
#include "widgets/ui_camera.h"

// On the root object of the first scene, which it keeps through all others. It starts the game, drives it each frame,
// and passes on what the device tells.
class Startup : public Component {
 public:
  Ref<UICamera> MainUICamera;  // for the scenes of the play
  SCENE_TYPE StartSceneType = SCENE_TYPE::Entry;
  int32_t DragVal = 20, SelectMusicDragVal = 5;  // pixels that a touch may move and still be a tap

  static Ref<Startup> Instance();  // the latest one
  void SetDragThreshold(bool isSelectMusicScene);

  // --- From the device.
  void OnMessage(const std::string& msg);  // "?onPause=true"
  void OnAudioInterruptBegin_ios();
  void OnAudioInterruptEnd_ios();

  void Close();

  // --- What else lives on its object: see GamePart.
  using Part = void (*)(Object& game);
  static void AddPart(Part);

  void whenCreated() override;
  void whenFirstFrame() override;
  void eachFrame() override;
  void whenDestroyed() override;
  void whenPaused(bool) override;
  void whenQuit() override;
  FIELDS(Startup, Component, MainUICamera, StartSceneType, DragVal, SelectMusicDragVal, OnMessage,
         OnAudioInterruptBegin_ios, OnAudioInterruptEnd_ios, Close)

 private:
  Task OnStart();
};

// A component that a later folder adds to the game's root object, at file scope of its .cpp:
//   static GamePart<DeepLinkControl> part;
template <std::derived_from<Component> T>
struct GamePart {
  GamePart() {
    Startup::AddPart([](Object& game) { game.add<T>(); });
  }
};
