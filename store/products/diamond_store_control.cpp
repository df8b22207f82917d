#include "store/products/diamond_store_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, DiamondStoreData, DiamondStoreControl::Data> table;
ContentControl control{"DiamondStoreControl", &DiamondStoreControl::Open, &DiamondStoreControl::Close};

}  // namespace

DiamondStoreControl::Data::Data(Shared<DiamondStoreData> row)
    : Product(std::move(row), AssetPathControl::PATH_FOLDER_IMAGE_STORE_DIAMOND,
              AssetPathControl::PATH_FOLDER_IMAGE_STORE_DIAMOND, ClientMargin),
      Events(CashPurchaseEventDataControl::GetDataWithDiamondCode(Code())) {
  Download();
}
bool DiamondStoreControl::Data::IsEvent(DateTime now) const {
  return std::ranges::any_of(Events, [now](auto& event) { return event->IsValid(now); });
}
void DiamondStoreControl::Data::OnPurchase(const std::vector<int16_t>& eventCodes) {
  for (auto& event : Events) event->PaymentCount += int32_t(std::ranges::count(eventCodes, event->Code()));
}

void DiamondStoreControl::Open() {
  auto now = TimeControl::CurrentTime();
  table.Open([now](const Shared<DiamondStoreData>& row) -> Shared<Data> {
    bool isOver = TypeUtility::ToTerm(*row, 0, 0).IsOld(now);
    return IsForThisDevice(*row) && !isOver ? std::make_shared<Data>(row) : nullptr;
  });
}
void DiamondStoreControl::Close() { table.Close(); }
bool DiamondStoreControl::IsOpened() { return table.IsOpened(); }
Shared<DiamondStoreControl::Data> DiamondStoreControl::Find(int16_t code) { return table.Find(code); }
const OrderedMap<int16_t, Shared<DiamondStoreControl::Data>>& DiamondStoreControl::Map() { return table.All(); }
void DiamondStoreControl::UpdateDisplayList() { table.UpdateDisplayList(); }
const DiamondStoreControl::List& DiamondStoreControl::DisplayList() { return table.DisplayList(); }

DateTime DiamondStoreControl::RefreshTime() {
  auto now = TimeControl::CurrentTime(), next = DateLast;
  for (auto& product : table.DisplayList())
    for (auto& event : product->Events)
      for (auto change : {event->DisplayTerm().StartAt(), event->DisplayTerm().EndAt()})
        if (now < change) next = std::min(next, change);
  return next;
}
