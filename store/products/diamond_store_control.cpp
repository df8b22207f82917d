#include "store/products/diamond_store_control.h"

#include "data/ports.h"

namespace {

ProductTable<int16_t, DiamondStoreData, DiamondStoreControl::Data> table;
ContentControl control{"DiamondStoreControl", &DiamondStoreControl::Open, &DiamondStoreControl::Close};

DateTime refreshTime = DateLast;

DateTime NextChange() {
  auto now = TimeControl::CurrentTime(), next = DateLast;
  auto look = [&](const Term& term) {
    for (auto change : {term.StartAt(), term.EndAt()})
      if (now < change) next = std::min(next, change);
  };
  for (auto& [code, product] : table.All()) {
    look(product->DisplayTerm());
    for (auto& event : product->Events) look(event->DisplayTerm());
  }
  return next;
}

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
  refreshTime = NextChange();
}
void DiamondStoreControl::Close() { table.Close(); }
bool DiamondStoreControl::IsOpened() { return table.IsOpened(); }
Shared<DiamondStoreControl::Data> DiamondStoreControl::Find(int16_t code) { return table.Find(code); }
const OrderedMap<int16_t, Shared<DiamondStoreControl::Data>>& DiamondStoreControl::Map() { return table.All(); }
void DiamondStoreControl::UpdateDisplayList() {
  table.UpdateDisplayList();
  refreshTime = NextChange();
}
const DiamondStoreControl::List& DiamondStoreControl::DisplayList() { return table.DisplayList(); }

DateTime DiamondStoreControl::RefreshTime() { return refreshTime; }
