#include "app/scenes/scene.h"

#include "app/overlays/loading_indicator.h"
#include "app/ports/settings.h"
#include "app/scenes/main_view.h"
#include "app/scenes/scene_control.h"
#include "app/scenes/scene_view.h"
#include "app/top_bar/top_view_control.h"
#include "net/guarded.h"

namespace {

// What the views ask of their scene.
struct Request {
  int32_t ofMainView;  // 0: it has none
  SYSTEM_EVENT ofSceneView;
  void (Scene::*run)();
} constexpr requests[] = {
    {0,     SYSTEM_EVENT::Layout,     &Scene::Layout    },
    {10001, SYSTEM_EVENT::Back,       &Scene::Back      },
    {10002, SYSTEM_EVENT::AppSuspend, &Scene::AppSuspend},
    {10003, SYSTEM_EVENT::AppResume,  &Scene::AppResume },
};

}  // namespace

void Scene::Open(Ref<MainView> mainView, Ref<SceneView> sceneView) {
  MainViewComponent = mainView;
  SceneViewComponent = sceneView;
  for (auto& request : requests) {
    auto run = [this, &request](auto&&...) { (this->*request.run)(); };
    if (mainView && request.ofMainView) mainView->AddEvent(request.ofMainView, run);
    if (sceneView) sceneView->BindEvent(request.ofSceneView, run);
  }
  OnOpen();
  OnLayout();
}

void Scene::Close() {
  isClosed_ = true;
  Ports::ServerNoticeControl_StopServerNotice();
  multipleTasks_.clear();
  LeaveState();
  Guarded("Scene.OnClose", [this] { OnClose(); });
  for (auto& request : requests) {
    if (MainViewComponent) MainViewComponent->RemoveEvent(request.ofMainView);
    if (SceneViewComponent) SceneViewComponent->RemoveEvent(request.ofSceneView);
  }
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
  if (IsLocked()) return LoadingIndicator::Complete();
  EnterState(-1);
  SceneControl::OpenScene(type, std::move(callback), std::move(changing));
}

void Scene::Remove(Tasks& tasks, const Action& task) {
  auto last = std::find(tasks.rbegin(), tasks.rend(), task);
  if (last != tasks.rend()) tasks.erase(std::next(last).base());
}

void Scene::Back() {
  if (auto bar = TopViewControl::Instance()) bar->OnMoreAreaClose();
  OnBack();
}

void Scene::RefreshScene() {
  if (auto scene = SceneControl::SceneInstance()) scene->Refresh();
}
