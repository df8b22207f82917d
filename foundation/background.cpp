#include "foundation/background.h"

#include <condition_variable>
#include <list>

#include "foundation/log.h"

namespace {

struct Jobs {
  std::mutex mutex;
  std::condition_variable changed;
  std::list<std::thread> running, ended;  // the ended ones are still to be joined
  bool ending = false;

  ~Jobs() { Background::End(); }
};
Jobs& jobs() {
  static Jobs jobs;
  return jobs;
}

void JoinEnded(std::list<std::thread> ended) {
  for (auto& thread : ended) thread.join();
}

}  // namespace

void Background::Run(std::function<void()> job) {
  auto& all = jobs();
  std::unique_lock lock(all.mutex);
  auto place = all.running.emplace(all.running.end());
  auto run = [&all, place, job = std::move(job)]() mutable {
    try {
      job();
    } catch (const std::exception& e) {
      DebugX::LogError(e);
    } catch (...) {
      DebugX::LogError("BACKGROUND_EXCEPT: unknown error");
    }
    job = nullptr;  // what it holds goes before its end is told
    std::lock_guard lock(all.mutex);
    all.ended.splice(all.ended.end(), all.running, place);
    all.changed.notify_all();
  };
  try {
    *place = std::thread(std::move(run));
  } catch (...) {  // the system has no more threads
    all.running.erase(place);
    throw;
  }
  auto ended = std::exchange(all.ended, {});
  lock.unlock();
  JoinEnded(std::move(ended));
}

bool Background::Sleep(std::chrono::milliseconds time) {
  auto& all = jobs();
  std::unique_lock lock(all.mutex);
  return !all.changed.wait_for(lock, time, [&] { return all.ending; });
}

void Background::End() {
  auto& all = jobs();
  std::unique_lock lock(all.mutex);
  all.ending = true;
  all.changed.notify_all();
  all.changed.wait(lock, [&] { return all.running.empty(); });
  all.ending = false;
  auto ended = std::exchange(all.ended, {});
  lock.unlock();
  JoinEnded(std::move(ended));
}
