#include "wallet/currencies.h"

#include "app/popups/popup.h"
#include "app/texts/locale.h"
#include "content/extra_resources.h"
#include "foundation/string.h"
#include "wallet/rewards/providable_item_control.h"
#include "wallet/user_wallet.h"

namespace {

using Cash = PaymentCash::TYPE;

constexpr int32_t enough = 40103612, tooLittle = 40103613;  // texts that colour a number

struct Currency {
  int32_t (*balance)() = nullptr;  // null: it isn't paid from a balance
  int32_t label = 0, shortage = 0;
  std::array<int16_t, 6> pictures;  // by Cash_Size_Type
};
constexpr int16_t no = PaymentCash::NoExtraResource;
constexpr Currency currencies[] = {
    {&UserControl::Diamond,     40103607, 60403001, {201, 222, 605, 701, no, 608}},
    {&UserControl::RhythmPoint, 40103608, 60403002, {202, 223, 604, 700, no, 609}},
    {nullptr,                   0,        0,        {no, 224, 606, 703, no, no}  },
    {&UserControl::QuarvCoin,   40103609, 21600002, {221, 225, 607, 702, no, 610}},
    {nullptr,                   0,        0,        {no, no, 603, no, 602, 611}  },
    {nullptr,                   0,        0,        {no, no, 601, no, 600, no}   },
    {nullptr,                   0,        40103611, {no, no, no, no, no, no}     },
};
const Currency& CurrencyOf(Cash type) {
  auto index = size_t(type);
  return currencies[index < std::size(currencies) ? index : size_t(Cash::NONE)];
}

}  // namespace

Cash PaymentCash::GetPaymentCashType(PaymentCategory category) {
  switch (category) {
    case PaymentCategory::DIAMOND:
    case PaymentCategory::FREE_DIAMOND:
      return Cash::Diamond;
    case PaymentCategory::RHYTHM_POINT:
    case PaymentCategory::FREE_RHYTHM_POINT:
      return Cash::RhythmPoint;
    case PaymentCategory::HEADPHONE:
    case PaymentCategory::FREE_HEADPHONE:
      return Cash::Headphone;
    case PaymentCategory::QUARVCOIN:
    case PaymentCategory::FREE_QUARVCOIN:
      return Cash::QuarvCoin;
    default:
      return Cash::NONE;
  }
}
Cash PaymentCash::GetCashType(PaymentCategory category) {
  auto type = GetPaymentCashType(category);
  return type == Cash::Headphone ? Cash::NONE : type;
}

bool PaymentCash::CashCountCheck(Cash type, int32_t price) {
  auto balance = CurrencyOf(type).balance;
  return !balance || balance() >= price;
}
std::string PaymentCash::GetColorPrice(bool isShortage, int32_t price) {
  return Text::Format(LocaleControl::GetString(isShortage ? tooLittle : enough),
                      StringExtension::ToCommaSeparatedStringI(price, 3));
}
std::string PaymentCash::GetPayShortageMsg(Cash type, bool isAddUserPayText, bool isShortageColor) {
  auto& currency = CurrencyOf(type);
  if (isAddUserPayText && currency.balance)
    return LocaleControl::GetString(currency.label) + " " + GetColorPrice(isShortageColor, currency.balance());
  return currency.shortage ? LocaleControl::GetString(currency.shortage) : "";
}

int16_t PaymentCash::GetCashExtraResource(Cash type, Cash_Size_Type size) {
  auto& pictures = CurrencyOf(type).pictures;
  return size_t(size) < pictures.size() ? pictures[size_t(size)] : NoExtraResource;
}
Shared<DownloadPath> PaymentCash::GetCashExtraResourcePath(Cash type, Cash_Size_Type size) {
  return GetCashExtraResourcePath(GetCashExtraResource(type, size));
}
Shared<DownloadPath> PaymentCash::GetCashExtraResourcePath(int16_t extraResource) {
  return extraResource == NoExtraResource ? nullptr : ExtraResourceControl::FindPath(extraResource);
}

Shared<Sprite> PaymentCash::GetSprite(Cash type) { return Popup::GetCashSprite(int32_t(type)); }
Shared<Sprite> PaymentCash::GetSprite(PaymentCategory category) { return GetSprite(GetPaymentCashType(category)); }
Shared<Sprite> PaymentCash::GetSpriteOfProvidable(int32_t providableCode) {
  return GetSprite(ProvidableItemControl::ProvidableCash::GetProvidableCashType(providableCode));
}
