#include "specialstores/packs/rules/pack_sale.h"

PackSale SaleOf(bool isOwned, bool isOnlyShown, int64_t start, int64_t end, int64_t now) {
  if (isOwned) return PackSale::Owned;
  if (isOnlyShown) return PackSale::OnlyShown;
  if (start > 0 && now < start) return PackSale::Coming;
  if (end > 0 && end < now) return PackSale::Ended;
  return start > 0 && end > 0 ? PackSale::Running : PackSale::Open;
}
