#pragma once
#include "app/scenes/scene_type.h"

class MainView;
class SceneView;

// What a scene's view tells its scene.
enum class SYSTEM_EVENT : int32_t { Layout = 1001, Back = 1011, AppSuspend = 1021, AppResume = 1022 };

// One screen of the game: its logic, as a machine of states. A state has tasks that run each frame and events that run
// once when it is left. SceneControl makes a new one for each opening.
class Scene {
 public:
  virtual ~Scene() = default;

  // --- What a screen overrides.
  virtual bool IsLocked() const { return isLocked; }  // it doesn't leave for another one now
  virtual void OnOpen() {}
  virtual void OnClose() {}
  virtual void OnLayout() {}  // after OnOpen, and when the view asks for it
  virtual void OnUpdate() {}  // each frame, before the tasks
  virtual void OnBack() {}
  virtual void OnAppSuspend() {}
  virtual void OnAppResume() {}
  virtual void Refresh() {}

  // --- States. Entering one, be it the same again, drops the tasks and runs the close events of the present one.
  template <class T>
  void SetState(T state) {
    EnterState(int32_t(state));
  }
  int32_t State() const { return state_; }  // 0 at first, -1 once it has asked for another scene

  void AddStateTask(Action task) { stateTasks_.push_back(std::move(task)); }
  void RemoveStateTask(const Action& task) { Remove(stateTasks_, task); }
  void ResetStateTask(Action task) { stateTasks_ = {std::move(task)}; }  // now the only one
  void ClearStateTask() { stateTasks_.clear(); }

  void AddStateCloseEvent(Action event) { closeEvents_.push_back(std::move(event)); }
  void RemoveStateCloseEvent(const Action& event) { Remove(closeEvents_, event); }
  void ResetStateCloseEvent(Action event) { closeEvents_ = {std::move(event)}; }
  void ClearStateCloseEvent() { closeEvents_.clear(); }

  void AddMultipleTask(Action task) { multipleTasks_.push_back(std::move(task)); }  // runs in every state
  void RemoveMultipleTask(const Action& task) { Remove(multipleTasks_, task); }

  // Leaves for another scene; does nothing while this one is locked.
  void SetStateOpenScene(SCENE_TYPE, Action callback = {}, Action changing = {});

  // --- Its views, on the root object of the scene. Either may be absent.
  Ref<MainView> MainViewComponent;
  Ref<SceneView> SceneViewComponent;
  std::map<std::string, std::string> Capabilities;  // "topView": the top bar is hidden and shown with this scene
  bool IsOpened() const { return SceneViewComponent || MainViewComponent; }

  static void RefreshScene();  // the current one
  void Layout() { OnLayout(); }
  void Back();

  // --- By SceneControl.
  void Open(Ref<MainView>, Ref<SceneView>);
  void Close();
  void Inactive();
  void Update();
  void AppSuspend() { OnAppSuspend(); }
  void AppResume() { OnAppResume(); }

 protected:
  bool isLocked = false;

 private:
  using Tasks = std::vector<Action>;
  int32_t state_ = 0;
  Tasks stateTasks_, closeEvents_, multipleTasks_;
  Tasks running_;  // those of this frame: what one of them changes counts from the next frame on
  bool isClosed_ = false;

  static void Remove(Tasks&, const Action&);
  void EnterState(int32_t);
  void Run(const Tasks&);
  void LeaveState();
};
