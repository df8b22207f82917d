#pragma once
#include "content/types.h"
#include "data/records/store.h"
#include "store/products/product_table.h"

// Everything that the personal store may sell.
class MyStoreControl {
 public:
  static constexpr std::string_view CLASSNAME = "MyStoreControl";

  class Data {
   public:
    explicit Data(Shared<MyStoreData> row);
    Shared<MyStoreData> assetData;

    int16_t Code() const { return assetData->code; }
    int64_t PaymentType() const { return assetData->paymentType; }  // a providable item
    std::string DescLocale() const;
    bool BestProduct() const { return assetData->bestProduct == 1; }
    MYSTORE_GOODS_TYPE GoodsType() const { return assetData->goodsType; }
    int32_t Quantity() const { return assetData->quantity; }
    int32_t Price() const { return assetData->price; }
    CardGrade Grade() const { return CardGrade(assetData->grade.value_or(int16_t(CardGrade::NON))); }  // of a card

    const Shared<DownloadPath>& ProductIcon() const { return productIcon_; }  // null: a card shows itself
    const Shared<DownloadPath>& PriceIcon() const { return priceIcon_; }
    const Shared<DownloadPath>& ProductBgImage() const { return background_.Path(); }

   private:
    Shared<DownloadPath> productIcon_, priceIcon_;
    LocalizedPicture background_;
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null, with a warning: there are no such goods
};
