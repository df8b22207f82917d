#pragma once
#include "content/loading/waiting.h"

// Files that are fetched together, only to be stored. Main thread.
class DownloadBatch {
 public:
  void Add(WWWFile::TYPE, const DownloadPath&, WWWFile::Location::List);
  void Start() { waiting_->Start(); }
  void Cancel(bool isValueCancel) { waiting_->Cancel(isValueCancel); }  // see WWWFile::Result

  bool IsDone() const { return waiting_->IsDone(); }
  bool HasFailed() const { return !failure_->empty(); }     // one of them, which the log names
  const std::string& Failure() const { return *failure_; }  // what kept it from coming
  float Progress() const { return waiting_->Progress(); }

 private:
  const Shared<WWWFileWaiting> waiting_ = std::make_shared<WWWFileWaiting>();
  const Shared<std::string> failure_ = std::make_shared<std::string>();
};
