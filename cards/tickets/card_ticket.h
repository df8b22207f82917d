#pragma once
#include "carddata/master/select_card_control.h"

// What the player pays with: a ticket in the mailbox, or one of those that were bought.
struct CardTicket {
  PaymentCategory category = PaymentCategory::SELECT_CARD;
  int32_t code = 0;          // of its kind; see SelectCardControl
  int64_t messageID = -1;    // -1: it was bought
  bool isLimited = true;     // the message is
  int64_t storeCode = -1;    // -1: it is in the mailbox
  int64_t ticketCount = -1;  // that the player holds; -1: it is in the mailbox

  Shared<SelectCardControl::Data> Product() const { return SelectCardControl::Find(category, code); }
};

// How a step of the way to a card ended. `exit`: the steps before it end, too.
using TicketStepDone = std::function<void(bool exit, bool success)>;
