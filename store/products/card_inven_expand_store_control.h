#pragma once
#include "store/products/product_table.h"

// Room in the card inventory is sold step by step, whatever the time.
class CardInvenExpandStoreControl {
 public:
  class Data : public PricedProduct<CardInvenExpandStoreData> {
   public:
    explicit Data(Shared<CardInvenExpandStoreData> row);

    int16_t PaymentIcon() const { return model->paymentIcon.value_or(-1); }
    PaymentCategory PaymentCat() const { return model->paymentCategory; }
    int32_t CurrentExpandCount() const { return model->currentExpandCount; }
    PaymentCash::TYPE GetBuyPaymentCashType() const { return PaymentCash::TYPE::Diamond; }
    const Shared<DownloadPath>& productBgImagePathPath() const { return ProductBGImagePath(); }
  };

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int32_t addedPlaces);  // the step on sale after that many; null: all are bought
  static Shared<Data> First();                    // null: none is for sale
  static std::vector<Shared<Data>> Steps();       // all, bought or not
  static int32_t DisplayCount();                  // 1 when there is a step at all
  static int32_t MaxExpandCount();                // places that all steps together add
};
