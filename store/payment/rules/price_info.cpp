/*
 * Fills a price record from a store product and gets the bare amount by cutting the symbol out of
 * the text.
 */
#include "store/payment/rules/price_info.h"

#include "foundation/string.h"

ZVP::PriceInfo ToPriceInfo(const IPurchaseKit::Product& product, double localPrice) {
  auto symbol = StringExtension::ToCurrenySymbol(product.priceText), amount = product.priceText;
  // An empty symbol is found everywhere and erases nothing: the loop would never end.
  if (!symbol.empty())
    for (auto at = amount.find(symbol); at != amount.npos; at = amount.find(symbol, at))
      amount.erase(at, symbol.size());
  return {.Sku = product.sku,
          .CurrencyString = product.priceText,
          .LocalizedAmount = amount,
          .Symbol = symbol,
          .Amount = product.price,
          .LocalPrice = localPrice,
          .ISOCurrencyCode = product.isoCurrencyCode};
}
