#include "foundation/background.h"

#include <condition_variable>
#include <deque>

#include "foundation/log.h"

namespace {

// A thread keeps memory of its own for as long as the program lives, so there are few, and they last.
constexpr size_t mostThreads = 8;

struct Jobs {
  std::mutex mutex;
  std::condition_variable added, changed;  // a job; the end of all jobs or of the program
  std::deque<std::function<void()>> waiting;
  std::vector<std::thread> threads;
  size_t idle = 0, asleep = 0;  // threads
  size_t unfinished = 0;        // jobs
  bool ending = false, isLast = false;

  ~Jobs() { Background::End(); }
  void Work();
  void Engage();
};
Jobs& jobs() {
  static Jobs jobs;
  return jobs;
}

void Perform(std::function<void()> job) {
  try {
    job();
  } catch (const std::exception& e) {
    DebugX::LogError(e);
  } catch (...) {
    DebugX::LogError("BACKGROUND_EXCEPT: unknown error");
  }
}

void Jobs::Work() {
  std::unique_lock lock(mutex);
  while (true) {
    ++idle;
    added.wait(lock, [this] { return !waiting.empty() || isLast; });
    --idle;
    if (waiting.empty()) return;
    auto job = std::move(waiting.front());
    waiting.pop_front();
    lock.unlock();
    Perform(std::move(job));  // what it holds goes before its end is told
    lock.lock();
    if (--unfinished == 0) changed.notify_all();
  }
}

// Enough threads for the jobs that wait. Those whose job sleeps don't count.
void Jobs::Engage() {
  if (waiting.size() > idle && threads.size() < mostThreads + asleep) threads.emplace_back([this] { Work(); });
  added.notify_one();
}

}  // namespace

void Background::Run(std::function<void()> job) {
  auto& all = jobs();
  std::lock_guard lock(all.mutex);
  all.waiting.push_back(std::move(job));
  ++all.unfinished;
  try {
    all.Engage();
  } catch (...) {  // the system has no more threads
    if (!all.threads.empty()) return all.added.notify_one();
    all.waiting.pop_back();
    --all.unfinished;
    throw;
  }
}

bool Background::Sleep(std::chrono::milliseconds time) {
  auto& all = jobs();
  std::unique_lock lock(all.mutex);
  ++all.asleep;
  if (!all.waiting.empty()) all.Engage();
  bool isEnding = all.changed.wait_for(lock, time, [&] { return all.ending; });
  --all.asleep;
  return !isEnding;
}

void Background::End() {
  auto& all = jobs();
  std::unique_lock lock(all.mutex);
  all.ending = true;
  all.changed.notify_all();
  all.changed.wait(lock, [&] { return all.unfinished == 0; });
  all.ending = false;
  all.isLast = true;
  all.added.notify_all();
  auto threads = std::exchange(all.threads, {});
  lock.unlock();
  for (auto& thread : threads) thread.join();
  lock.lock();
  all.isLast = false;
}
