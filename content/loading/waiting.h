#pragma once
#include "content/loading/www_file.h"

// Waits for several loads together.
//   auto batch = std::make_shared<WWWFileWaiting>();
//   for (auto& path : paths) batch->Add(WWWFile::LoadFrom_File_or_Location(...));
//   batch->Callback = [](WWWFileWaiting&) { ... };
//   batch->Start();
// While it waits it lives, whoever holds it. Main thread.
class WWWFileWaiting : public std::enable_shared_from_this<WWWFileWaiting> {
 public:
  using OnDoneCallback = std::function<void(WWWFileWaiting&)>;
  OnDoneCallback Callback;  // once, a frame after the last load has ended in whatever way; also after Clear and Cancel
  bool IsPaused = false;

  void Add(const Shared<WWWFile::Result>&);  // also while it waits
  void Start();                              // with nothing to wait for it calls back at once
  void Clear();
  void Cancel(bool isValueCancel);  // with all its loads

  int32_t Count() const { return count_; }
  int32_t DoneCount() const { return doneCount_; }
  bool IsDone() const { return count_ == doneCount_; }
  bool IsUpdating() const { return isUpdating_; }
  float Progress() const { return progress_; }  // 0..1; a running load counts only when it keeps its own progress

 private:
  Task Wait(std::shared_ptr<WWWFileWaiting> self, int32_t run);
  void Look();

  std::vector<Shared<WWWFile::Result>> waitList_;
  int32_t count_ = 0, doneCount_ = 0;
  int32_t run_ = 0;  // number of the latest start: the task of an earlier one has nothing more to tell
  float progress_ = 1;
  bool isUpdating_ = false;
};
