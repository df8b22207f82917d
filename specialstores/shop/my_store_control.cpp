/*
 * Builds one shared entry for each stored row of goods on opening, and finds entries by code until
 * closing. An entry looks up its pictures once, when it is made, but its text anew at each call.
 * Opening closes first, so nothing of an earlier state stays; entries already handed out live on
 * with their holders.
 */
#include "specialstores/shop/my_store_control.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "data/ports.h"
#include "data/storage.h"

namespace {

struct State {
  bool isOpened = false;
  std::map<int16_t, Shared<MyStoreControl::Data>> goods;
} state;

const ContentControl control{"MyStoreControl", &MyStoreControl::Open, &MyStoreControl::Close};

}  // namespace

// assetData is declared before the pictures and so is initialised first; they can read it although
// row has been moved from.
MyStoreControl::Data::Data(Shared<MyStoreData> row)
    : assetData(std::move(row)),
      productIcon_(assetData->productIcon ? ExtraResourceControl::FindPath(*assetData->productIcon) : nullptr),
      priceIcon_(ExtraResourceControl::FindPath(assetData->icon)),
      background_(assetData->productBgImage, AssetPathControl::PATH_FOLDER_IMAGE_MYSTORE_ITEM_BG, assetData->code) {}
std::string MyStoreControl::Data::DescLocale() const {
  return LocaleControl::GetString(int32_t(assetData->descLocale));
}

void MyStoreControl::Open() {
  Close();
  state.isOpened = true;
  for (auto [code, row] : Storage<int16_t, MyStoreData>::KeyValues())
    state.goods.emplace(code, std::make_shared<Data>(row));
}
void MyStoreControl::Close() { state = {}; }
bool MyStoreControl::IsOpened() { return state.isOpened; }
Shared<MyStoreControl::Data> MyStoreControl::Find(int16_t code) {
  auto found = state.goods.find(code);
  if (found != state.goods.end()) return found->second;
  DebugX::LogWarning("MyStoreData -> 코드 찾지못함 : {0}", code);
  return nullptr;
}
