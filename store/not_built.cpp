#include "store/store_assist.h"
#include "store/store_control.h"
#include "wallet/user_items.h"

// What others ask of the store's window before it is built: it closes at once.

void StoreAssist::SelectMenu(const Shared<StoreMenuControl::Data>&) {}
void StoreAssist::OpenEventSelectCard(int32_t, Done done) { done(); }
void StoreAssist::OpenEventSelectCard(bool, Done done) { done(); }
