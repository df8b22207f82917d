#pragma once
#include "app/scenes/scene.h"

// The only way from one screen to another. A switch passes through an empty scene, so that the old one is gone before
// the next one loads. Each screen registers its class, at file scope of its .cpp:
//   static SceneControl::Factory<LobbyScene> lobby{SceneControl::SCENE_TYPE::Lobby};
class SceneControl {
 public:
  using SCENE_TYPE = ::SCENE_TYPE;
  using OnOpenComplete = Action;  // the scene is open
  using OnOpenChanging = Action;  // the old scene is gone
  using OnOpenChangingListener = Action;

  // While a switch runs, one more waits for its end; a third is dropped.
  static void OpenScene(SCENE_TYPE, OnOpenComplete callback = {}, OnOpenChanging changing = {});

  static SCENE_TYPE SceneId();      // the present scene, or the one that loads
  static SCENE_TYPE PrevSceneId();  // where the back key leads
  static void ForceSetPrevScene(SCENE_TYPE);
  static int32_t Generation();  // another one after each request for a scene: answers for an earlier one are dropped
  static bool IsSceneChanging();
  static Ref<Object> SceneObject();               // its root; null until it has loaded
  static Shared<Scene> SceneInstance();           // null until then, too
  static std::string_view SceneName(SCENE_TYPE);  // of the scene's file and of its root object

  // --- Out of sight, below a popup that fills the screen. Counted: as often as hidden, it must be shown.
  static void HideScene();
  static void ShowScene();
  static bool IsHideScene();

  // --- The back key.
  static void Back();
  static inline bool IsEnableBackButton = false;
  static inline bool IsTutorialBackbuttonLock = false;

  // --- By SystemControl.
  static void Open();
  static void Close();
  static void Update();
  static void AppSuspend();
  static void AppResume();
  static void SetChangingListener(OnOpenChangingListener);  // hears of each switch, between the two scenes

  // Scenes set it when they close. Memory is freed after every switch, but the one to the play, in any case.
  static inline bool IsUpdateGC = false;
  static constexpr bool& IsUpdateGC_ = IsUpdateGC;

  // --- Which class plays which scene.
  using FactoryFunc = std::function<Shared<Scene>()>;
  struct Maker {
    const std::type_info* scene = nullptr;  // null: nobody has registered
    FactoryFunc make;
  };
  static void Register(SCENE_TYPE, Maker);  // throws for a scene that has a class, or can have none
  static Maker Replace(SCENE_TYPE, Maker);  // gives the one before

  template <std::derived_from<Scene> T>
  static Maker MakerOf() {
    return {&typeid(T), [] { return std::make_shared<T>(); }};
  }
  template <std::derived_from<Scene> T>
  struct Factory {
    explicit Factory(SCENE_TYPE type) { Register(type, MakerOf<T>()); }
  };
  // For tests: until it goes, this class plays the scene.
  template <std::derived_from<Scene> T>
  class Stage {
   public:
    explicit Stage(SCENE_TYPE type) : type_(type), before_(Replace(type, MakerOf<T>())) {}
    ~Stage() { Replace(type_, before_); }
    Stage(const Stage&) = delete;

   private:
    SCENE_TYPE type_;
    Maker before_;
  };
};
