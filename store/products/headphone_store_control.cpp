#include "store/products/headphone_store_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, HeadphoneStoreData, HeadphoneStoreControl::Data> table;
ContentControl control{"HeadphoneStoreControl", &HeadphoneStoreControl::Open, &HeadphoneStoreControl::Close};

}  // namespace

HeadphoneStoreControl::Data::Data(Shared<HeadphoneStoreData> row)
    : Product(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_HEADPHONE,
              AssetPathControl::PATH_FOLDER_IMAGE_STORE_HEADPHONE, ClientMargin) {
  Download();
}

void HeadphoneStoreControl::Open() { table.Open(); }
void HeadphoneStoreControl::Close() { table.Close(); }
bool HeadphoneStoreControl::IsOpened() { return table.IsOpened(); }
Shared<HeadphoneStoreControl::Data> HeadphoneStoreControl::Find(int16_t code) { return table.Find(code); }
void HeadphoneStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const HeadphoneStoreControl::List& HeadphoneStoreControl::DisplayList() { return table.DisplayList(); }
