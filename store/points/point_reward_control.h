#pragma once
#include "net/ports.h"

// Cards to choose from, for points or from a message of the mailbox. The server offers them with a reply.
class PointRewardControl {
 public:
  static void SetPointRewardInfo(std::map<int16_t, int32_t> points, NetPorts::TextLists themes,
                                 std::vector<int32_t> grades);
  static const NetPorts::TextLists& CurrentTheme();  // empty: there is nothing to choose
  static void ClearInfo();

  // The message that the choice comes from.
  static void SetPointRewardMessage(bool state, int64_t messageID, bool isLimited);
  static bool MessageState();
};
