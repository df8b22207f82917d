/*
 * Gives access to one shared, static table of products: open it, update the display list, then
 * read it.
 */
#pragma once
#include "store/products/product_table.h"

// Rhythm points for diamonds.
class RhythmPointStoreControl {
 public:
  class Data : public Product<RhythmPointStoreData> {
   public:
    explicit Data(Shared<RhythmPointStoreData> row);

    int32_t Quantity() const { return model->quantity; }
    int32_t BonusQuantity() const { return model->bonusQuantity; }
    int32_t Price() const { return model->price; }
    const std::string& EventCode() const { return model->eventCode; }
    int16_t PaymentIcon() const { return model->paymentIcon; }
    // This is fixed and not read from the row, so Price is an amount of diamonds.
    PaymentCash::TYPE GetBuyPaymentCashType() const { return PaymentCash::TYPE::Diamond; }
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();
  // This is a reference, not a copy, so don't hold it across an update or Close.
  static const List& DisplayList();
};
