/*
 * Picks the first announcement in list order that is due and notes when it was shown.
 */
#include "settings/rules/next_notice.h"

const Announcement* NextNotice(const Announcements& all, DateTime now) {
  for (auto& each : all) {
    auto interval = std::chrono::minutes(each->notice.intervalTime);
    // With an interval of ten minutes, one shown at 12:00 isn't due at 12:10 sharp, only after it.
    if (!each->shownIn.Contains(now) || now <= each->lastShown + interval) continue;
    each->lastShown = now;
    return each.get();
  }
  return nullptr;
}
