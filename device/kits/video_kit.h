#pragma once
#include "engine/engine.h"

// The service for rewarded videos. Its answers come on the main thread, never in the call that asked.
struct IRewardedAd {
  struct Events {
    std::function<void()> paid, closed;  // paid: the player watched to its end
    std::function<void(const std::string& error)> failed;
  };
  virtual ~IRewardedAd() = default;
  virtual bool CanShow() const = 0;
  virtual void Show(Events) = 0;
};

struct IVideoKit {
  virtual ~IVideoKit() = default;
  virtual void Initialize(const std::string& appKey, std::function<void(std::string consent)>) = 0;
  // Gives an advertisement, or why there is none; or neither.
  virtual void Load(const std::string& unitId, std::function<void(Shared<IRewardedAd>, std::string error)>) = 0;
};

IVideoKit& VideoKit();
void AttachVideoKit(Shared<IVideoKit>);  // null: the one of this machine
