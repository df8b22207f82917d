#pragma once
#include "engine/engine.h"

// Push messages and analytics: registers this device and its player at the server that sends messages, and tells it
// when one of them opened the game.
class PushServiceControl : public Component {
 public:
  static void Initialize(std::function<void()> callback);  // once the service has been looked for, there or not
  static void SendPushToken(bool isForced);                // not again when it is known there, unless forced
  static void SetUserID(const std::string& userID);
  static void CheckAppOpenByNotification();
  static const std::string& GetPushToken();

  using OnTopic = std::function<void(bool isOk)>;
  static void SubscribeTopic(const std::string& name, OnTopic);
  static void UnSubscribeTopic(const std::string& name, OnTopic);
  static Task SubscribeTopic(std::vector<std::string> names, std::function<void()> completeCallback);  // one by one
  static Task UnSubscribeTopic(std::vector<std::string> names, std::function<void()> completeCallback);

  void whenDestroyed() override;
  FIELDS(PushServiceControl, Component)
};
