#pragma once
#include "content/types.h"
#include "data/records/cards.h"

// Tickets for a card of one's choice.
class SelectCardControl {
 public:
  struct Data {
    Shared<SelectCardData> model;

    bool WithinPeriod() const;  // it can be used now
    Shared<DownloadPath> ProductImagePath() const;
  };

  static Shared<Data> Find(PaymentCategory, int32_t code);  // null: there is no such ticket
};
