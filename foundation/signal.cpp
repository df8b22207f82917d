/*
 * Cancellation by asking: a signal is cancelled while its flag is set or its function says so. For
 * named tasks that function compares the number drawn at creation with the one now stored under
 * the name, so neither the map nor a newer task has to know the older signals.
 */
#include "foundation/signal.h"

CancellableSignal::CancellableSignal(BooleanFunction func, std::string comment, int)
    : func_(std::move(func)), comment_(std::move(comment)) {}

bool CancellableSignal::IsCanceled(const std::shared_ptr<CancellableSignal>& signal) {
  if (!signal) return false;
  return signal->forceCancel_ || (signal->func_ && signal->func_());
}
void CancellableSignal::Cancel(const std::shared_ptr<CancellableSignal>& signal) {
  if (signal) signal->forceCancel_ = true;
}
void CancellableSignal::Reset(const std::shared_ptr<CancellableSignal>& signal) {
  if (signal) signal->forceCancel_ = false;
}

namespace {

std::mutex singleTaskSync;
std::map<std::string, uint64_t> newest;  // the number of the newest request for each name
uint64_t requests = 0;                   // never used again, so that a cancelled request stays cancelled

}  // namespace

std::shared_ptr<CancellableSignal> SingleTaskHelper::GenerateSignal(const std::string& taskName,
                                                                    CancellableSignal::BooleanFunction extra) {
  std::lock_guard lock(singleTaskSync);
  uint64_t mine = newest[taskName] = ++requests;
  return std::make_shared<CancellableSignal>([taskName, mine, extra = std::move(extra)] {
    // Asked before locking, as the mutex is not recursive and `extra` may itself call these
    // functions.
    if (extra && extra()) return true;
    std::lock_guard lock(singleTaskSync);
    auto found = newest.find(taskName);
    // After requests 1 and 2 for a name, signal 1 is cancelled; once Cancel erases the entry, both
    // are.
    return found == newest.end() || found->second != mine;
  });
}

bool SingleTaskHelper::Cancel(const std::string& taskName) {
  std::lock_guard lock(singleTaskSync);
  return newest.erase(taskName) > 0;
}

void SingleTaskHelper::CancelAll() {
  std::lock_guard lock(singleTaskSync);
  newest.clear();
}
