#pragma once
#include "store/products/product_table.h"

// Bonuses that come with diamond products for some time.
class CashPurchaseEventDataControl {
 public:
  class Data {
   public:
    explicit Data(Shared<CashPurchaseEventData> row);
    Shared<CashPurchaseEventData> model;
    int32_t PaymentCount = 0;  // how often the player got it

    int16_t Code() const { return model->code; }
    PaymentCategory PaymentCat() const { return model->paymentCategory; }
    int16_t DiamondStoreCode() const { return model->diamondStoreCode; }
    int16_t BuyCount() const { return model->buyCount; }  // how often a player can get it
    int32_t ProductName() const { return model->productName; }
    int32_t ProductDescription() const { return model->productDescription; }
    const Term& DisplayTerm() const { return term_; }
    bool IsValid(DateTime now) const { return term_.Contains(now) && PaymentCount < BuyCount(); }
    const Shared<DownloadPath>& ProductImagePath() const { return image_.Path(); }
    const Shared<DownloadPath>& ProductBgImagePathPath() const { return background_.Path(); }

   private:
    Term term_;
    LocalizedPicture image_, background_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> GetData(int16_t code);                // null: there is none; codes begin with 1
  static List GetDataWithDiamondCode(int16_t diamondCode);  // of that product
};
