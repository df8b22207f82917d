/*
 * Starts tasks on one shared component, each in a wrapper that logs a standard exception instead
 * of letting it out. The component created last becomes the singleton that AddTask and ClearTasks
 * work through; before there is one, they start and stop nothing. Quitting also ends the
 * background workers.
 */
#include "foundation/task_manager.h"

#include "foundation/background.h"
#include "foundation/log.h"
#include "foundation/main_thread.h"

COMPONENT(CoroutineTaskManager)

namespace {

Ref<CoroutineTaskManager> singleton;

Task Logged(Task task, std::source_location from, std::shared_ptr<bool> failed) {
  try {
    co_await task;
  } catch (const std::exception& e) {
    *failed = true;
    DebugX::LogWarning("TASK_EXCEPT: started by {0} ({1}:{2})", from.function_name(), from.file_name(), from.line());
    DebugX::LogError(e);
  }
}

}  // namespace

Ref<CoroutineTaskManager> CoroutineTaskManager::Singleton() { return singleton; }

void CoroutineTaskManager::whenCreated() {
  Super::whenCreated();
  object()->keepAcrossScenes();
  singleton = this;
}

void CoroutineTaskManager::whenQuit() {
  Super::whenQuit();
  Background::End();
}

std::optional<TaskHandle> CoroutineTaskManager::AddTask(Task task, std::source_location from) {
  AssertMainThread();
  if (!singleton || !singleton->object()->activeInHierarchy()) return std::nullopt;
  auto failed = std::make_shared<bool>(false);
  TaskHandle handle = singleton->startTask(Logged(std::move(task), from, failed));
  // startTask has run the task up to its first wait, so an early throw has already set the flag. A
  // later one only reaches the log.
  if (*failed) return std::nullopt;
  return handle;
}

void CoroutineTaskManager::RemoveTask(const std::optional<TaskHandle>& task) {
  AssertMainThread();
  if (task) stop(*task);
}

void CoroutineTaskManager::ClearTasks() {
  AssertMainThread();
  if (singleton) singleton->stopTasks();
}

TaskWait Finished(TaskHandle task) {
  return until([task] { return !running(task); });
}
