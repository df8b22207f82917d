#include "store/products/currency_store_control.h"

#include "data/ports.h"

namespace {

template <class Row>
ProductTable<int16_t, Row, typename CurrencyStoreControl<Row>::Data> table;

ContentControl headphones{"HeadphoneStoreControl", &HeadphoneStoreControl::Open, &HeadphoneStoreControl::Close};
ContentControl rhythmPoints{"RhythmPointStoreControl", &RhythmPointStoreControl::Open, &RhythmPointStoreControl::Close};

template <class Row>
LocalPath PicturesOf() {
  return std::same_as<Row, HeadphoneStoreData> ? AssetPathControl::PATH_FOLDER_IMAGE_STORE_HEADPHONE
                                               : AssetPathControl::PATH_FOLDER_IMAGE_STORE_RHYTHM_POINT;
}

}  // namespace

template <class Row>
CurrencyStoreControl<Row>::Data::Data(Shared<Row> row)
    : PricedProduct<Row>(std::move(row), PicturesOf<Row>(), PicturesOf<Row>(), ClientMargin) {
  this->Download();
}

template <class Row>
void CurrencyStoreControl<Row>::Open() {
  table<Row>.Open();
}
template <class Row>
void CurrencyStoreControl<Row>::Close() {
  table<Row>.Close();
}
template <class Row>
bool CurrencyStoreControl<Row>::IsOpened() {
  return table<Row>.IsOpened();
}
template <class Row>
auto CurrencyStoreControl<Row>::Find(int16_t code) -> Shared<Data> {
  return table<Row>.Find(code);
}
template <class Row>
void CurrencyStoreControl<Row>::UpdateDisplayList() {
  table<Row>.UpdateDisplayList();
}
template <class Row>
auto CurrencyStoreControl<Row>::DisplayList() -> const List& {
  return table<Row>.DisplayList();
}

template class CurrencyStoreControl<HeadphoneStoreData>;
template class CurrencyStoreControl<RhythmPointStoreData>;
