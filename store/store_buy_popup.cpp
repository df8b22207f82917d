#include "store/store_buy_popup.h"

#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "content/managed.h"
#include "lobby/backgrounds/my_lobby_control.h"

COMPONENT(StoreBuyPopup)
static Layouts::For<StoreBuyPopup> popup{"Prefabs/Popup/Custom/Popup_Store_Buy"};

// --- Whether the player can pay

StorePayShortage StoreBuyPopup::PayShortage(PaymentCash::TYPE currency, int32_t price,
                                            std::optional<PaymentCash::TYPE> second, int32_t secondPrice) {
  StorePayShortage shortage;
  if (currency == PaymentCash::TYPE::NONE) return shortage;
  auto balance = [&shortage](PaymentCash::TYPE each, int32_t needed) {
    bool isShort = !PaymentCash::CashCountCheck(each, needed);
    shortage.IsPayShortage |= isShort;
    return PaymentCash::GetPayShortageMsg(each, true, isShort);
  };
  shortage.PayShortageTxt = balance(currency, price);
  if (second) shortage.PayShortageTxt += "\n" + balance(*second, secondPrice);
  if (shortage.IsPayShortage) {
    shortage.Message = PaymentCash::GetPayShortageMsg(second ? PaymentCash::TYPE::NONE : currency, false, false);
    shortage.BtnOkTxt = LocaleControl::GetString(21600000);
  }
  return shortage;
}

StorePayShortage StoreBuyPopup::PayShortage(PaymentCategory category, int32_t price,
                                            std::optional<PaymentCategory> second, int32_t secondPrice) {
  std::optional<PaymentCash::TYPE> secondCurrency;
  if (second) secondCurrency = PaymentCash::GetCashType(*second);
  return PayShortage(PaymentCash::GetCashType(category), price, secondCurrency, secondPrice);
}

// --- The product

namespace {

using Params = StoreBuyPopupParams;

template <class Param>
Shared<Param> RecordOf(const Params& p, bool isShort) {
  auto record = std::make_shared<Param>();
  record->productPath = p.productPath;
  record->price = p.price;
  record->priceSymbol = p.priceSymbol;
  record->paymentIcon = p.paymentIcon;
  record->productName = isShort ? 0 : p.name;  // the message tells then what is missing
  return record;
}

// For the cells of the store; null for those of the special stores.
Shared<StoreItemParam> ProductOf(const Params& p, bool isShort) {
  switch (p.type) {
    case StoreBuyType::Diamond:
    case StoreBuyType::RhythmPoint:
    case StoreBuyType::Headphone:
      return RecordOf<StoreItemParam>(p, isShort);
    case StoreBuyType::CardPack: {
      auto pack = RecordOf<CardPackStoreItemParam>(p, isShort);
      pack->iconPath = p.iconPath;
      pack->isNormal = p.isNormal;
      pack->isReflection = p.isReflection;
      return pack;
    }
    case StoreBuyType::InvenExpand: {
      auto step = RecordOf<InvenExpandStoreItemParam>(p, isShort);
      step->isPriceMax = p.isPriceMax;
      step->priceMax = p.price;
      step->currentQuantity = p.currentQuantity;
      step->IncreasedQuantity = p.increasedQuantity;
      step->isQuantityObj_On = !isShort;
      return step;
    }
    case StoreBuyType::Recommend: {
      auto offer = RecordOf<RecommendStoreItemParam>(p, isShort);
      offer->igonre = true;
      return offer;
    }
    case StoreBuyType::Special: {
      auto item = RecordOf<SpecialStoreItemParam>(p, isShort);
      item->igonre = true;
      return item;
    }
    default:
      return nullptr;
  }
}

template <class View, class... Record>
void ShowCell(const Ref<View>& cell, const Record&... record) {
  cell->object()->setActive(true);
  cell->Refresh(record...);
}

}  // namespace

void StoreBuyPopup::ShowProduct(const Params& p, bool isShort) {
  const Ref<StoreItem> cells[] = {diamondStoreItem,  rhythmPointStoreItem, headphoneStoreItem,
                                  cardPackStoreItem, invenExpandStoreItem, recommendStoreItem,
                                  nullptr,           specialStoreItem};
  for (auto& cell : cells)
    if (cell) cell->object()->setActive(false);
  for (Element cell :
       {Element(popupListStoreItem), Element(myLobbyBgItem), Element(myStoreItem), Element(artistPackItem)})
    cell->setActive(false);

  Ref<StoreBuyPopup> self = this;
  auto details = [self, callback = p.detailClickedCallback] {
    if (callback) callback(self);
  };
  if (auto product = ProductOf(p, isShort)) {
    product->onClickListener = [details](int32_t event, auto&&) {
      if (event != StoreItem::Buy) details();
    };
    return ShowCell(cells[size_t(p.type)], product);
  }
  if (p.type == StoreBuyType::Popup) {
    auto offer = std::make_shared<PopupListStoreItem::Param>();
    offer->title = isShort ? "" : LocaleControl::GetString(p.name);
    offer->productPath = p.productPath;
    offer->price = p.price;
    offer->priceSymbol = p.priceSymbol;
    offer->buyCount = p.buyCount;
    offer->BuyClickCallback = offer->DetailClickCallback = details;
    ShowCell(popupListStoreItem, offer);
  } else if (p.type == StoreBuyType::MyLobby) {
    auto offer = LobbyBgStoreDataControl::Find(p.myLobbyStoreCode);
    if (!offer) return;
    auto background = MyLobbyControl::GetMyLobbyBgStoreItemParm(*offer, MyLobbyBgStroreItem::STORE_BUY);
    if (isShort) background.bgName = "";
    ShowCell(myLobbyBgItem, background);
  } else if (p.type == StoreBuyType::MyStore && p.myStoreItem) {
    auto goods = std::make_shared<MyStoreItemParams>(*p.myStoreItem);
    if (isShort) goods->productName = 0;
    goods->newitem = false;
    goods->onClickListener = [details](int32_t, auto&) { details(); };
    ShowCell<StoreItem>(myStoreItem, goods);
  } else if (p.type == StoreBuyType::ArtistPack && p.artistPackItemParam) {
    if (isShort) p.artistPackItemParam->productName = "";
    p.artistPackItemParam->onClickListener = [item = artistPackItem](int16_t) { item->OnDetail(); };
    ShowCell(artistPackItem, p.artistPackItemParam, ArtistPackItem::TYPE::StoreBuyPopup);
    artistPackItem->SetDetailBtnEvent([self] { self->Hide(); },
                                      [self] {
                                        if (self) self->Show();
                                      });
  }
}

// --- The popup

void StoreBuyPopup::OnBuild() {
  Super::OnBuild();
  auto params = GetParam<Params>();
  if (!params) return;
  if (messageBase) messageBase->setAnchoredPosition({messageBase->anchoredPosition().x, double(params->messageHeight)});
  auto shortage = params->payShortageData.value_or(StorePayShortage());
  ShowProduct(*params, shortage.IsPayShortage);
  ShowSecondPrice(*params);
  payShortageText->text = shortage.PayShortageTxt;
  payShortageText->object()->setActive(shortage.IsPayShortage);

  constexpr double besideGift = 132;
  btnOk.gameObject->setAnchoredPosition({params->isGift ? besideGift : 0, btnOk.gameObject->anchoredPosition().y});
  btnGift.gameObject->setActive(params->isGift);
  btnGift.SetText(params->btnGiftText);
  btnGift.SetIsSweep(params->isGift);
}

void StoreBuyPopup::ShowSecondPrice(const Params& p) {
  secondPriceBox->setActive(p.isSecondPrice);
  if (!p.isSecondPrice) return;
  secondPrice->text = p.secondPrice;
  WWWManaged::SetCdnTexture(secondCostImage, ExtraResourceControl::FindPath(p.secondPaymentIcon), nullptr, {}, false);
}

bool StoreBuyPopup::OnClickOverride(Ref<Object> what) {
  if (!what || what != btnGift.gameObject) return Super::OnClickOverride(what);
  auto params = GetParam<Params>();
  if (params && params->giftClickedCallback) params->giftClickedCallback(this);
  return false;
}
