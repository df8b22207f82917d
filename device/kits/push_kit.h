#pragma once
#include "engine/engine.h"

// The service for push messages, analytics and crash reports. Its answers come on the main thread, never in the call
// that asked.
struct IPushKit {
  virtual ~IPushKit() = default;
  virtual void CheckDependencies(std::function<void(bool isAvailable)>) = 0;
  virtual void ReportUncaughtExceptionsAsFatal() = 0;
  virtual void RequestToken(std::function<void(std::optional<std::string>)>) = 0;
  virtual void SubscribeTopic(const std::string& name, std::function<void(bool isOk)>) = 0;
  virtual void UnsubscribeTopic(const std::string& name, std::function<void(bool isOk)>) = 0;
  virtual void SetUserID(const std::string&) = 0;
  virtual void SetCollection(bool isOn) = 0;
  Event<const std::string&> TokenReceived;

  // The message that the player tapped to open the game.
  virtual std::optional<int32_t> LaunchNotification() = 0;
  virtual void ForgetLaunchNotification() = 0;
};

IPushKit& PushKit();
