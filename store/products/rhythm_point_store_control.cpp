/*
 * Keeps the store's rhythm point products in one table and passes the static calls straight on to
 * it, with no state of its own besides.
 */
#include "store/products/rhythm_point_store_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, RhythmPointStoreData, RhythmPointStoreControl::Data> table;
ContentControl control{"RhythmPointStoreControl", &RhythmPointStoreControl::Open, &RhythmPointStoreControl::Close};

}  // namespace

// Unlike the recommended and special products, which pass 0, these give ClientMargin to the base
// class.
RhythmPointStoreControl::Data::Data(Shared<RhythmPointStoreData> row)
    : Product(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_RHYTHM_POINT,
              AssetPathControl::PATH_FOLDER_IMAGE_STORE_RHYTHM_POINT, ClientMargin) {
  // This runs for each row that is built, whatever its sale term.
  Download();
}

void RhythmPointStoreControl::Open() { table.Open(); }
void RhythmPointStoreControl::Close() { table.Close(); }
bool RhythmPointStoreControl::IsOpened() { return table.IsOpened(); }
Shared<RhythmPointStoreControl::Data> RhythmPointStoreControl::Find(int16_t code) { return table.Find(code); }
void RhythmPointStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const RhythmPointStoreControl::List& RhythmPointStoreControl::DisplayList() { return table.DisplayList(); }
