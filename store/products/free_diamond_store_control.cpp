#include "store/products/free_diamond_store_control.h"

#include "data/ports.h"
#include "net/network_control.h"

namespace {

ProductTable<int16_t, FreeDiamondStoreData, FreeDiamondStoreControl::Data> table;
ContentControl control{"FreeDiamondStoreControl", &FreeDiamondStoreControl::Open, &FreeDiamondStoreControl::Close};

}  // namespace

FreeDiamondStoreControl::Data::Data(Shared<FreeDiamondStoreData> row)
    : model(std::move(row)),
      image_(model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_STORE_DIAMOND, model->code),
      icon_(model->productIconImage, AssetPathControl::PATH_FOLDER_IMAGE_STORE_DIAMOND, model->code, "_i"),
      background_(model->productBGImage, AssetPathControl::PATH_FOLDER_IMAGE_STORE_DIAMOND, model->code, "_s") {
  for (auto picture : {&image_, &icon_, &background_}) AssetControl::AddDownloadPath(picture->Path());
}

void FreeDiamondStoreControl::Open() {
  Close();
  if (NetworkControl::Region() == "KR") table.Open();
}
void FreeDiamondStoreControl::Close() { table.Close(); }
bool FreeDiamondStoreControl::IsOpened() { return table.IsOpened(); }
Shared<FreeDiamondStoreControl::Data> FreeDiamondStoreControl::Find(int16_t code) { return table.Find(code); }
void FreeDiamondStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const FreeDiamondStoreControl::List& FreeDiamondStoreControl::DisplayList() { return table.DisplayList(); }
