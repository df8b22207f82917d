#pragma once
#include "store/products/product_table.h"

// Currencies of the game, for diamonds.
template <class Row>
class CurrencyStoreControl {
 public:
  class Data : public PricedProduct<Row> {
   public:
    explicit Data(Shared<Row> row);

    int16_t PaymentIcon() const { return this->model->paymentIcon; }
    PaymentCash::TYPE GetBuyPaymentCashType() const { return PaymentCash::TYPE::Diamond; }
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();
  static const List& DisplayList();
};

using HeadphoneStoreControl = CurrencyStoreControl<HeadphoneStoreData>;  // headphones are the stamina
using RhythmPointStoreControl = CurrencyStoreControl<RhythmPointStoreData>;
