#include "lobby/backgrounds/rules/offer_filter.h"

void OfferFilter::Choose(Tap newTap, Have newHave, Group newGroup) {
  if (newTap != Tap::NONE) tap = newTap;
  Choose(newHave, newGroup);
}
void OfferFilter::Choose(Have newHave, Group newGroup) {
  if (newHave != Have::NONE) have = newHave;
  if (newGroup != Group::NONE) group = newGroup;
}

bool OfferFilter::Passes(int16_t sellType) const { return tap == Tap::ALL || sellType == int16_t(tap); }
bool OfferFilter::Passes(bool isOwned, int32_t ofGroup) const {
  if (have != Have::ALL && isOwned != (have == Have::HAVE)) return false;
  return group == Group::ALL || (groupCode != -1 && ofGroup == groupCode);
}
