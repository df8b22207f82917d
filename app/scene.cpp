#include "app/scene.h"

#include "app/ports/settings.h"
#include "app/scene_control.h"
#include "app/scene_view.h"
#include "net/guarded.h"

void Scene::Open(Ref<MainView> mainView, Ref<SceneView> sceneView) {
  MainViewComponent = mainView;
  SceneViewComponent = sceneView;
  OnOpen();
  OnLayout();
}

void Scene::Close() {
  isClosed_ = true;
  Ports::ServerNoticeControl_StopServerNotice();
  multipleTasks_.clear();
  LeaveState();
  Guarded("Scene.OnClose", [this] { OnClose(); });
  MainViewComponent = nullptr;
  SceneViewComponent = nullptr;
}

void Scene::Inactive() {
  if (SceneViewComponent) SceneViewComponent->Inactive();
}

void Scene::Update() {
  OnUpdate();
  Run(stateTasks_);
  Run(multipleTasks_);
}

// A task that changes the state lets the others of this frame run; one that opens another scene doesn't.
void Scene::Run(const Tasks& tasks) {
  running_ = tasks;
  for (size_t i = 0; i < running_.size() && !isClosed_; ++i) running_[i]();
  running_.clear();
}

void Scene::EnterState(int32_t state) {
  state_ = state;
  LeaveState();
}

// What a close event adds belongs to the new state.
void Scene::LeaveState() {
  stateTasks_.clear();
  for (auto& event : std::exchange(closeEvents_, {})) Guarded("Scene.StateCloseEvent", event);
}

void Scene::SetStateOpenScene(SCENE_TYPE type, Action callback, Action changing) {
  if (IsLocked()) return;
  EnterState(-1);
  SceneControl::OpenScene(type, std::move(callback), std::move(changing));
}

void Scene::Remove(Tasks& tasks, const Action& task) {
  auto last = std::find(tasks.rbegin(), tasks.rend(), task);
  if (last != tasks.rend()) tasks.erase(std::next(last).base());
}

void Scene::Back() { OnBack(); }

void Scene::RefreshScene() {
  if (auto scene = SceneControl::SceneInstance()) scene->Refresh();
}
