#pragma once
#include "store/products/cash_purchase_event_data_control.h"
#include "store/products/product_table.h"

// Diamonds for real money, as far as they are sold on this device and their sale isn't over.
class DiamondStoreControl {
 public:
  class Data : public Product<DiamondStoreData> {
   public:
    explicit Data(Shared<DiamondStoreData> row);
    CashPurchaseEventDataControl::List Events;  // bonuses that come with it

    const std::string& Sku() const { return model->sku; }
    int32_t Quantity() const { return model->quantity; }
    int32_t BonusQuantity() const { return model->bonusQuantity; }
    double Price() const { return model->price; }
    double AnalyticsPrice() const { return model->analyticsPrice.value_or(0); }
    const std::string& CurrencyCode() const { return model->currencyCode; }
    int16_t PaymentIcon() const { return model->paymentIcon.value_or(-1); }
    bool IsEvent(DateTime now) const;                         // one of them holds
    void OnPurchase(const std::vector<int16_t>& eventCodes);  // counts those that the server applied
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none, or it isn't sold here
  static const OrderedMap<int16_t, Shared<Data>>& Map();
  static void UpdateDisplayList();
  static const List& DisplayList();
  static DateTime RefreshTime();  // when that list or a bonus changes next, as of its last update
};
