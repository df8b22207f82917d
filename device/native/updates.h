#pragma once
#include "engine/std.h"

// An update refills the streams and releases what has ended.
namespace Mina {

int32_t Update();
bool IsUpdating();  // at this very moment

// A thread that does so by itself. Started and stopped by the main thread.
class Updater {
 public:
  void Start(float period);  // seconds from one to the next
  void WaitForStart() const;
  void Stop();
  bool IsRunning() const;
  void SetPeriod(float seconds);
  float Period() const { return period_; }

 private:
  void Run(const std::stop_token&);

  std::atomic<float> period_ = 0.025f;
  std::atomic<bool> hasBegun_ = false;
  std::jthread thread_;
};

}  // namespace Mina
