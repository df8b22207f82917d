#pragma once
#include "net/enums.h"

// The player chooses a group, then one of its cards, for a ticket.
class SelectGroupAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk)>;  // true: a card was chosen and taken

  // For a ticket in the mailbox.
  static void Open_Message(int64_t messageID, bool isLimited, int32_t selectCardCode, PaymentCategory,
                           CompleteCallback);
};
