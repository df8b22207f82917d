#pragma once
#include <source_location>

#include "engine/engine.h"

// The one runner of the game's tasks: requests, downloads, loading steps, count-downs, animations in code. It belongs
// to an object of the first scene and outlives every scene change.
//
//   CoroutineTaskManager::AddTask(Download(url, signal));
//
// A task that belongs to one view is better started by that view (startTask): it then ends with it. One that is added
// here outlives its view, so it holds a Ref and a CancellableSignal and tests the signal after every wait.
class CoroutineTaskManager : public Component {
 public:
  enum STATE : int { Sleep, Wait, Run };  // of workers that have a task here

  static Ref<CoroutineTaskManager> Singleton();  // the latest one; null before the first scene

  // Runs the task up to its first wait. None: it was not started, because there is no active runner, or it failed at
  // once. The handle of a task that has already ended is expired. What a task throws is logged and ends it.
  static std::optional<TaskHandle> AddTask(Task task, std::source_location from = std::source_location::current());
  static void RemoveTask(const std::optional<TaskHandle>& task);
  static void ClearTasks();

  void whenCreated() override;
  void whenQuit() override;
  FIELDS(CoroutineTaskManager, Component)
};

inline void Run(Task task, std::source_location from = std::source_location::current()) {
  CoroutineTaskManager::AddTask(std::move(task), from);
}

TaskWait Finished(TaskHandle task);  // waits for the end of another task
