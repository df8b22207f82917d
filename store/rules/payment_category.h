#pragma once
#include "net/enums.h"

// Which kinds of things are cards. A category that we don't know is none of these.

// --- Packs of cards, by their grade.
bool IsCardPackYear(PaymentCategory);
bool IsCardPackPremium(PaymentCategory);
bool IsCardPackPrism(PaymentCategory);
bool IsCardPacklimitedPremium(PaymentCategory);
bool IsCardPackLimitedPrism(PaymentCategory);

bool IsPaymentTypePremiumCardPack(PaymentCategory);  // any pack of the above
bool IsPaymentTypeCardPack(PaymentCategory);         // any pack, also the card that came for a ticket
bool IsPaymentTypeCard(PaymentCategory);             // any pack or ticket
bool IsCardSelect(PaymentCategory);                  // lets the player choose a card
