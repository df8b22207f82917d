#pragma once
#include "cards/tickets/card_ticket.h"

// The player chooses one of a group's cards for a ticket, looks at it, and takes it.
class SelectCardAssist {
 public:
  static void Open(CardTicket, int32_t groupCode, TicketStepDone);
};
