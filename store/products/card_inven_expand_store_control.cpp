#include "store/products/card_inven_expand_store_control.h"

#include "data/ports.h"

namespace {

struct {
  bool isOpened = false;
  std::map<int32_t, Shared<CardInvenExpandStoreControl::Data>> steps;
  int32_t places = 0;
} state;
ContentControl control{"CardInvenExpandStoreControl", &CardInvenExpandStoreControl::Open,
                       &CardInvenExpandStoreControl::Close};

}  // namespace

CardInvenExpandStoreControl::Data::Data(Shared<CardInvenExpandStoreData> row)
    : PricedProduct(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_CARD_INVEN_EXPAND,
                    AssetPathControl::PATH_FOLDER_IMAGE_STORE_CARD_INVEN_EXPAND, ClientMargin) {
  Download();
}

// Behind a step that stands twice, nobody could say which one comes next: the table ends there.
void CardInvenExpandStoreControl::Open() {
  Close();
  state.isOpened = true;
  for (auto row : Storage<int16_t, CardInvenExpandStoreData>::Values()) {
    if (!state.steps.try_emplace(row->currentExpandCount, std::make_shared<Data>(row)).second)
      throw std::runtime_error(fmt::format("two steps of the card inventory begin at {}", row->currentExpandCount));
    state.places += row->quantity + row->bonusQuantity;
  }
}
void CardInvenExpandStoreControl::Close() { state = {}; }
bool CardInvenExpandStoreControl::IsOpened() { return state.isOpened; }
Shared<CardInvenExpandStoreControl::Data> CardInvenExpandStoreControl::Find(int32_t addedPlaces) {
  auto found = state.steps.find(addedPlaces);
  return found == state.steps.end() ? nullptr : found->second;
}
Shared<CardInvenExpandStoreControl::Data> CardInvenExpandStoreControl::First() { return Find(0); }
std::vector<Shared<CardInvenExpandStoreControl::Data>> CardInvenExpandStoreControl::Steps() {
  std::vector<Shared<Data>> steps;
  for (auto& [addedPlaces, step] : state.steps) steps.push_back(step);
  return steps;
}
int32_t CardInvenExpandStoreControl::DisplayCount() { return state.steps.empty() ? 0 : 1; }
int32_t CardInvenExpandStoreControl::MaxExpandCount() { return state.places; }
