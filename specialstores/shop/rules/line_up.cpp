/*
 * Finds the line-up on sale with the next start, and the time of the next free goods.
 */
#include "specialstores/shop/rules/line_up.h"

LineUps LineUpsAt(const std::map<int16_t, Term>& terms, DateTime now, std::optional<int16_t> known) {
  LineUps found{.onSale = known};
  for (auto& [code, term] : terms) {
    if (!known && term.Contains(now)) found.onSale = code;
    if (term.IsFuture(now) && (found.nextStart == DateNone || term.StartAt() < found.nextStart))
      found.nextStart = term.StartAt();
  }
  return found;
}

DateTime NextFreeRefresh(DateTime now, DateTime saleEnd) {
  // At 18:00, a sale ending at 22:00 gives 22:00.
  return std::min(now.Date() + std::chrono::hours(24), saleEnd);
}
