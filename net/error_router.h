#pragma once
#include "net/handler.h"

// The central error router. Every request that fails comes here: either its caller gets it back and shows a message of
// its own, or a popup opens here, and the request is sent again, the player signs in anew, or the game restarts.
class ApiExceptControl {
 public:
  static constexpr int32_t FLAG_IGNORE = 1;  // for setExternalOption: every failure goes back to the caller

  static void Open();
  static void Close();
  static bool IsOpened();

  static void Except(const Handle&);
  // For flows that got a code they have no message for. Code 0: that of the last failure. Without a callback the game
  // restarts when the popup closes.
  static void Except(int32_t code, std::function<void()> customCallback = nullptr);

  static std::string Except_SocketIO(int32_t code);  // the live battle's message for a refusal of its own
};
