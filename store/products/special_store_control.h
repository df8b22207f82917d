#pragma once
#include "store/products/product_table.h"

// Tickets and other items for game currencies. An item can stand below another one, its parent.
class SpecialStoreControl {
 public:
  class Data : public Product<SpecialStoreData> {
   public:
    explicit Data(Shared<SpecialStoreData> row);

    PaymentCategory PaymentCat() const { return model->paymentCategory; }
    int32_t ItemDetailCode() const { return model->itemDetailCode.value_or(0); }  // a card or a ticket, by category
    int32_t Quantity() const { return model->quantity.value_or(0); }
    int32_t BonusQuantity() const { return model->bonusQuantity.value_or(0); }
    std::string Description() const;
    bool IsInventoryItem() const { return model->inventory; }
    int16_t ParentsID() const { return model->parentsID.value_or(-1); }    // -1: it stands by itself
    bool OneDaySell() const { return model->onedaySell.value_or(false); }  // BuyCount holds for a day

    // --- Up to two prices, as PaymentCategory and amount.
    std::optional<int16_t> Payment1() const { return model->payment[0]; }
    std::optional<int16_t> Payment2() const { return model->payment[1]; }
    std::optional<int32_t> Price1() const { return model->price[0]; }
    std::optional<int32_t> Price2() const { return model->price[1]; }
    int16_t PaymentIcon1() const { return model->paymentIcon[0].value_or(-1); }
    int16_t PaymentIcon2() const { return model->paymentIcon[1].value_or(-1); }
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none

  // MAX: of every category. `small`: also the children of that parent.
  static void UpdateDisplayList(PaymentCategory = PaymentCategory::MAX, bool small = false, int32_t parents = -1);
  static const List& DisplayList();     // those without a parent
  static const List& DisplayListAll();  // also the children
  static const List& HideList();

  // --- Asked while the page is open.
  static bool IsUpdateDisplayList();  // the list has changed since
  static bool IsUpdateBuyCount();     // a new day: what is sold by day can be bought again. True once

  static bool CheckHasItem(int16_t menu);  // something is on that page
  static bool HasNewItem(std::string_view checktime, int16_t menu);
};
