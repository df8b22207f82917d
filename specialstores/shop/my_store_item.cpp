/*
 * Shows either a large card or a picture for the goods, and passes clicks on to their listener.
 */
#include "specialstores/shop/my_store_item.h"

COMPONENT(MyStoreItem)

void MyStoreItem::OnRefresh() {
  // The cast is unchecked: this item must be filled with MyStoreItemParams.
  auto& goods = static_cast<const MyStoreItemParams&>(*GetParam());
  product_Card_L->object()->setActive(goods.item_Card_L.has_value());
  picture->setActive(!goods.item_Card_L);
  if (goods.item_Card_L) product_Card_L->Refresh(*goods.item_Card_L);
  objBestProduct->setActive(goods.isBest);
}
void MyStoreItem::BuySuccess() {
  Switch(objSoldOut, true);
  Switch(newObj, false);
}
void MyStoreItem::OnClickBuy() {
  // Sold-out goods send no Buy, but still send Detail.
  if (!objSoldOut->activeSelf()) Tell(EVENT::Buy);
}
void MyStoreItem::Tell(EVENT event) const {
  if (auto& goods = GetParam(); goods && goods->onClickListener) goods->onClickListener(int32_t(event), goods);
}
