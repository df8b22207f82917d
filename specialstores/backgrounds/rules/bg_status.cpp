/*
 * Picks the status by the first rule that fits, so an owned background stays usable after its sale
 * has ended.
 */
#include "specialstores/backgrounds/rules/bg_status.h"

BgStatus StatusOf(const BgOffer& offer) {
  if (offer.isOwned) return offer.isInSlideshow ? BgStatus::Using : BgStatus::Have;
  if (offer.isOver) return BgStatus::OldDay;
  if (offer.isOfEvent) return offer.isLink ? BgStatus::LinkEvent : BgStatus::Event;
  return BgStatus::NotHave;
}
