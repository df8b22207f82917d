#include "engine/task.h"

#include "engine/core.h"

namespace engine {

struct TaskState : std::enable_shared_from_this<TaskState> {
  Task::Handle root;
  Ref<Component> owner;
  bool running = false, stopped = false;

  // While it waits for a step of the frame; a callback needs none of these.
  TaskWait* wait = nullptr;  // lies in the waiting coroutine
  Task::Handle parked;
  double due = 0;
  uint64_t since = 0;
};

namespace {

std::vector<std::shared_ptr<TaskState>> tasks;  // in the order of their start; null: ended in this frame
// Grows at every frame's begin and before its last tasks run, so that what began to wait after that is left for later.
uint64_t moment = 1, frameBegan = 1;

void finish(TaskState& task) {
  if (task.running) {  // it ends itself: its coroutine can only go at its next wait
    task.stopped = true;
    return;
  }
  auto keep = task.shared_from_this();
  auto entry = std::find(tasks.begin(), tasks.end(), keep);
  if (entry != tasks.end()) *entry = nullptr;
  task.wait = nullptr;
  if (auto root = std::exchange(task.root, nullptr)) root.destroy();
}

void resume(TaskState& task, Task::Handle at) {
  auto keep = task.shared_from_this();
  task.wait = nullptr;
  task.running = true;
  at.resume();
  task.running = false;
  if (task.root.done()) {
    if (auto error = task.root.promise().error)
      Core::guard(Core::remains(task.owner), "task", [&] { std::rethrow_exception(error); });
  } else if (!task.stopped) {
    return;
  }
  finish(task);
}

bool isOver(TaskState& task) {
  auto& wait = *task.wait;
  constexpr double halfMicrosecond = 5e-7;  // sums of frames must not miss a round number of seconds
  switch (wait.kind) {
    case TaskWait::NextFrame:
      return true;
    case TaskWait::EndOfFrame:
      return false;
    case TaskWait::Seconds:
      return Time::now() + halfMicrosecond >= task.due;
    case TaskWait::RealSeconds:
      return Time::unscaledNow() + halfMicrosecond >= task.due;
    case TaskWait::Until:
      break;
  }
  bool over = true;
  task.running = true;  // the condition may end its own task
  try {
    over = wait.condition();
  } catch (...) {
    wait.error = std::current_exception();
  }
  task.running = false;
  return over || task.stopped;
}

void goOnWhenOver(TaskState& task) {
  if (!isOver(task)) return;
  if (task.stopped)
    finish(task);
  else
    resume(task, task.parked);
}

}  // namespace

void TaskWait::await_suspend(Task::Handle at) {
  auto& task = *at.promise().state;
  task.wait = this;
  task.parked = at;
  task.since = moment;
  task.due = seconds + (kind == RealSeconds ? Time::unscaledNow() : Time::now());
}

void goOn(Task::Handle at) { resume(*at.promise().state, at); }

bool running(const TaskHandle& handle) {
  auto task = handle.lock();
  return task && task->root && !task->stopped;
}
void stop(const TaskHandle& handle) {
  if (auto task = handle.lock()) finish(*task);
}

TaskHandle Component::startTask(Task task) { return Core::start(*this, std::move(task)); }
void Component::stopTasks() { Core::stopTasks(*this); }

TaskHandle Core::start(Component& owner, Task task) {
  if (!owner.object_ || !owner.object_->activeInHierarchy()) return {};
  auto state = std::make_shared<TaskState>();
  TaskHandle handle = state;
  state->owner = &owner;
  state->root = task.release();
  if (!state->root) return {};
  state->root.promise().state = state.get();
  owner.hasTasks_ = true;
  tasks.push_back(state);
  resume(*state, state->root);
  return handle;
}

void Core::stopTasks(const Component& owner) {
  if (!owner.hasTasks_) return;
  for (size_t i = 0; i < tasks.size(); ++i)
    if (tasks[i] && tasks[i]->owner.get() == &owner) finish(*tasks[i]);
}

void Core::beginTaskFrame() { frameBegan = ++moment; }

void Core::runTasks() {
  for (size_t i = 0, count = tasks.size(); i < count; ++i)
    if (auto task = tasks[i].get(); task && task->wait && task->since < frameBegan) goOnWhenOver(*task);
}

void Core::runEndOfFrameTasks() {
  uint64_t now = ++moment;
  for (size_t i = 0, count = tasks.size(); i < count; ++i)
    if (auto task = tasks[i].get(); task && task->wait && task->wait->kind == TaskWait::EndOfFrame && task->since < now)
      resume(*task, task->parked);
  std::erase(tasks, nullptr);
}

}  // namespace engine
