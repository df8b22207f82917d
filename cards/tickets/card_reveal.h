#pragma once
#include "carddata/card_get_popup.h"
#include "cards/tickets/card_ticket.h"
#include "wallet/rewards/provide_data.h"

struct Granted {  // the server's answer to who uses a ticket
  int32_t result = 0;
  ProvideList rewards;
};
// Under the loading indicator.
answered<Granted> GrantedBy(std::function<void(std::function<void(int32_t result, const ProvideList&)>)> request);

// The cards that the server has granted for a ticket, at the grade of the ticket.
struct CardReveal {
  CardTicket ticket;
  int32_t title = 0;       // text code
  std::string cardKind{};  // for the reports of events
  CardGetPopup::TYPE type = CardGetPopup::TYPE::One;
  Shared<DownloadPath> pack{};  // its picture; null: there is none
  CardControl::DataList cards{};
};

// The player opens them; `isEquip`: and wants them in the decks.
Task Reveal(CardReveal, bool* isEquip);

// Of those rewards: what the tables say, and what the player owns now.
CardControl::DataList CardsOf(const ProvideList&);
void EquipBetterOnes(const ProvideList&);  // doesn't wait for the server
