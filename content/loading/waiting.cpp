#include "content/loading/waiting.h"

#include "foundation/log.h"

void WWWFileWaiting::Add(const Shared<WWWFile::Result>& result) {
  if (!result) return DebugX::LogError("WWWFILEWAIT_ERROR:RET_IS_NULL");
  waitList_.push_back(result);
  count_ = isUpdating_ ? count_ + 1 : int32_t(waitList_.size());
}

void WWWFileWaiting::Start() {
  if (isUpdating_) return;
  ++run_;
  doneCount_ = 0;
  progress_ = 0;
  if (!waitList_.empty()) {
    isUpdating_ = true;
    CoroutineTaskManager::AddTask(Wait(shared_from_this(), run_));
    return;
  }
  progress_ = 1;
  if (Callback) Callback(*this);
}

Task WWWFileWaiting::Wait(std::shared_ptr<WWWFileWaiting> self, int32_t run) {
  while (isUpdating_ && !IsDone()) {
    if (!IsPaused) Look();
    co_await endOfFrame();
    if (run != run_) co_return;
  }
  isUpdating_ = false;
  if (auto callback = Callback) callback(*self);
}

void WWWFileWaiting::Look() {
  float sum = 0;
  std::erase_if(waitList_, [&](auto& result) {
    auto& data = *result->Value();
    if (data.IsDone)
      ++doneCount_;
    else if (data.HasOption(WWWFile::OPTION_PROGRESS))
      sum += data.Progress;
    return data.IsDone;
  });
  progress_ = IsDone() ? 1 : (sum + float(doneCount_)) / float(count_);
}

void WWWFileWaiting::Clear() {
  waitList_.clear();
  isUpdating_ = false;
  count_ = doneCount_ = 0;
  progress_ = 1;
}

void WWWFileWaiting::Cancel(bool isValueCancel) {
  for (auto& result : std::exchange(waitList_, {})) result->Cancel(isValueCancel);
  Clear();
}
