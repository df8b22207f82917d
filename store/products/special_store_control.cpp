/*
 * Keeps two views of the special products: the table's own display list, children included, and
 * the narrower list shown. UpdateDisplayList has to rebuild both together, as shown is derived
 * from the other.
 */
#include "store/products/special_store_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, SpecialStoreData, SpecialStoreControl::Data> table;
SpecialStoreControl::List shown;  // of table.DisplayList(): those that stand by themselves
SaleDay saleDay;
ContentControl control{"SpecialStoreControl", &SpecialStoreControl::Open, &SpecialStoreControl::Close};

}  // namespace

SpecialStoreControl::Data::Data(Shared<SpecialStoreData> row)
    : Product(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_QUARV_COIN,
              AssetPathControl::PATH_FOLDER_IMAGE_STORE_SPECIAL, 0) {
  Download();
}
std::string SpecialStoreControl::Data::Description() const {
  return model->description ? LocaleControl::GetString(*model->description) : "";
}

void SpecialStoreControl::Open() {
  table.Open();
  // The list shown is filled nowhere else, so without this call it would stay empty after opening.
  UpdateDisplayList();
}
void SpecialStoreControl::Close() { table.Close(), shown = {}; }
bool SpecialStoreControl::IsOpened() { return table.IsOpened(); }
Shared<SpecialStoreControl::Data> SpecialStoreControl::Find(int16_t code) { return table.Find(code); }

// The category filter works on the table, the parent filter on its result. With small set and
// parents 12, items with parent -1 or 12 are shown and those below 15 are not; without small,
// parents is ignored.
void SpecialStoreControl::UpdateDisplayList(PaymentCategory only, bool small, int32_t parents) {
  table.UpdateDisplayList(
      [only](const Data& item) { return only == PaymentCategory::MAX || item.PaymentCat() == only; });
  shown.clear();
  for (auto& item : table.DisplayList())
    if (item->ParentsID() == -1 || (small && item->ParentsID() == parents)) shown.push_back(item);
}
const SpecialStoreControl::List& SpecialStoreControl::DisplayList() { return shown; }
const SpecialStoreControl::List& SpecialStoreControl::DisplayListAll() { return table.DisplayList(); }
const SpecialStoreControl::List& SpecialStoreControl::HideList() { return table.HideList(); }

bool SpecialStoreControl::IsUpdateDisplayList() { return table.IsUpdateDisplayList(); }
bool SpecialStoreControl::IsUpdateBuyCount() { return saleDay.HasChanged(table.DisplayList()); }
// This reads the list shown, so the answer depends on the filters of the last update.
bool SpecialStoreControl::CheckHasItem(int16_t menu) {
  return std::ranges::any_of(shown, [menu](auto& item) { return item->StoreMenuID() == menu; });
}
// A new child doesn't make its page new, since the parent has to be -1 here.
bool SpecialStoreControl::HasNewItem(std::string_view checktime, int16_t menu) {
  return table.HasNewItem(checktime,
                          [menu](auto& item) { return item->StoreMenuID() == menu && item->ParentsID() == -1; });
}
