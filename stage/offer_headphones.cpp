#include "stage/offer_headphones.h"

#include "app/popups/notices/purchase.h"
#include "store/store_assist.h"

void OfferHeadphones() {
  ViewControl::OpenHeadphoneShortagePopup([] { StoreAssist::Open(StorePopup::TYPE::Headphone); });
}
