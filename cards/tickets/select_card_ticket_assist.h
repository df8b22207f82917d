#pragma once
#include "cards/tickets/card_ticket.h"

// The player uses tickets for a group: the server draws a card of each artist.
class SelectCardTicketAssist {
 public:
  static void Open(CardTicket, int32_t groupCode, TicketStepDone);
  static int32_t UsedCount(const CardTicket&);  // tickets that one use costs
};
