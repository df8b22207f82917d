#pragma once
#include "engine/engine.h"
#include "foundation/signal.h"

// Base of a job that takes several steps and tells how far it is: new, started, done, destroyed. Main thread.
class AbstractAsyncHandler : public std::enable_shared_from_this<AbstractAsyncHandler> {
 public:
  struct Input {  // a job extends it with what it needs
    std::shared_ptr<CancellableSignal> signal;
    virtual ~Input() = default;
  };
  struct Output {  // ... and with what it finds
    virtual ~Output() = default;
  };
  using ResultCallback = Delegate<void(bool)>;     // true: done, false: cancelled
  using ProgressCallback = Delegate<void(float)>;  // 0..1

  virtual ~AbstractAsyncHandler() = default;

  // For whoever wants the job done. Starts it once; a second time is an error.
  void Start(std::shared_ptr<Input> input, ResultCallback resultCallback, ProgressCallback updateProgressCallback);
  void Update();   // tells the progress when it has changed
  void Cancel();   // asks the job to stop; it answers when it has
  void Destroy();  // frees what a finished job holds

  bool IsStarted() const { return isStarted_; }
  bool IsDone() const { return isDone_; }
  bool IsCanceled() const { return isCanceled_; }
  bool IsDestroyed() const { return isDestroyed_; }
  bool IsModifyProgress() const { return isModifyProgress_; }  // since the last Update
  float Progress() const { return progress_; }
  const std::shared_ptr<Input>& In() const { return input_; }
  const std::shared_ptr<Output>& Out() const { return output_; }

  // For the job itself.
  void Done();          // finished; a second time is an error
  void OnCancelDone();  // stopped after a Cancel
  void Clear();         // lets go of the input and of those who wait

  void SetProgress(float value);         // never falls
  void SetSubProgressRange(float next);  // the next steps lead from here to `next`
  void SetSubProgress(float value);      // 0..1 within that range
  float GetSubProgress() const;

  static float Clamp01(float value);
  static float Lerp(float from, float to, float t) { return from + (to - from) * t; }

 protected:
  virtual std::shared_ptr<Output> OnCreateOutput() = 0;
  virtual void OnStart() = 0;  // begins the work
  virtual void OnDestroy() {}

 private:
  bool isStarted_ = false, isDone_ = false, isCanceled_ = false, isDestroyed_ = false;
  std::shared_ptr<Input> input_;
  std::shared_ptr<Output> output_;
  ResultCallback resultCallback_;
  ProgressCallback updateProgressCallback_;
  float progress_ = 0, subProgressMin_ = 0, subProgressRange_ = 0;
  bool isModifyProgress_ = false;

  std::string TypeName() const;
};
