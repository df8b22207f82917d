#pragma once
#include "net/ports.h"

// Tickets for a card out of a set that the server names with a reply.
class EventSelectCardControl {
 public:
  static void SetEventCardInfo(NetPorts::EventCards);
  static const NetPorts::TextLists& CurrentTheme();  // empty: there is nothing to choose
  static const NetPorts::TextLists& CurrentGroup();
  static void ClearInfo();

  // The message that the choice comes from.
  static void SetMessage(bool state, int64_t messageID, bool isLimited);
  static bool MessageState();
};
