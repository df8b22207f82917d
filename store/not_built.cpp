#include "store/store_assist.h"
#include "store/store_buy_popup.h"
#include "store/store_control.h"
#include "wallet/user_items.h"

// What others ask of the store's window before it is built: it closes at once.

StorePayShortage StoreBuyPopup::PayShortage(PaymentCategory, int32_t) { return {}; }
void StoreAssist::SelectMenu(const Shared<StoreMenuControl::Data>&) {}
void StoreAssist::OpenEventSelectCard(int32_t, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(bool, Done done) { done(); }
