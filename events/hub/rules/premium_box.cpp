#include "events/hub/rules/premium_box.h"

#include "foundation/time.h"

using namespace std::chrono_literals;

static DateTime LastOpenTime(const CollectEventInfo& info) {
  return info.premiumBoxLastOpenTime ? TimeExtension::MsToDateTime(*info.premiumBoxLastOpenTime) : DateNone;
}

DateTime PremiumBoxNextOpenTime(const CollectEventInfo& info, const CollectEventData& event) {
  return LastOpenTime(info) + event.openItemCooltime2 * 1h;
}

bool IsPremiumBoxFree(const CollectEventInfo& info, const CollectEventData& event, DateTime now) {
  if (LastOpenTime(info).Day() != now.Day()) return true;
  return now >= PremiumBoxNextOpenTime(info, event) && info.premiumBoxOpenCount < event.openItemMaxcount;
}
