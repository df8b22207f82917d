#pragma once
#include "foundation/task_util.h"

// Jobs on other threads that belong to one task or object: whoever has them waits for them before it ends. Main thread.
class WorkerJobs {
 public:
  WorkerJobs() = default;
  WorkerJobs(const WorkerJobs&) = delete;
  ~WorkerJobs() {
    for (auto& job : running_) job->wait();
  }

  void Start(std::function<void()> job) { running_.push_back(OnWorker(std::move(job)).result); }
  size_t Running() const { return running_.size(); }

  // Lets go of those that have ended, and gives their number. Throws what one of them has thrown.
  size_t Collect() {
    auto ended = std::ranges::stable_partition(
        running_, [](auto& job) { return !WorkerJob<void>::IsReady(*job, framePatience()); });
    std::vector<Job> jobs(ended.begin(), ended.end());
    running_.erase(ended.begin(), ended.end());
    for (auto& job : jobs) job->get();
    return jobs.size();
  }

  Task All() {  // the same for all of them
    while (Running() > 0) {
      co_await nextFrame();
      Collect();
    }
  }

 private:
  using Job = std::shared_ptr<std::future<void>>;
  std::vector<Job> running_;
};
