#include "store/products/cash_purchase_event_data_control.h"

#include "carddata/master/table_rows.h"
#include "data/ports.h"

namespace {

TableRows<int16_t, CashPurchaseEventData, CashPurchaseEventDataControl::Data> events;
ContentControl control{"CashPurchaseEventDataControl", &CashPurchaseEventDataControl::Open,
                       &CashPurchaseEventDataControl::Close};

}  // namespace

CashPurchaseEventDataControl::Data::Data(Shared<CashPurchaseEventData> row)
    : model(std::move(row)),
      term_(TypeUtility::ToTerm(*model, 0, 0)),
      image_(model->productImage, AssetPathControl::PATH_FOLDER_IMAGE_CASH_PURCHASE_EVENT, model->code),
      background_(model->productBgImage, AssetPathControl::PATH_FOLDER_IMAGE_CASH_PURCHASE_EVENT, model->code, "_s") {
  AssetControl::AddDownloadPath(ProductImagePath());
  AssetControl::AddDownloadPath(ProductBgImagePathPath());
}

void CashPurchaseEventDataControl::Open() { events.Open(); }
void CashPurchaseEventDataControl::Close() { events.Close(); }
bool CashPurchaseEventDataControl::IsOpened() { return events.IsOpened(); }
Shared<CashPurchaseEventDataControl::Data> CashPurchaseEventDataControl::GetData(int16_t code) {
  return code > 0 ? events.Find(code) : nullptr;
}
CashPurchaseEventDataControl::List CashPurchaseEventDataControl::GetDataWithDiamondCode(int16_t diamondCode) {
  List list;
  for (auto& [code, event] : events.All())
    if (event->DiamondStoreCode() == diamondCode) list.push_back(event);
  return list;
}
