#pragma once
#include "store/products/product_table.h"

// The banners of the store's first page.
class StoreNewsControl {
 public:
  class Data {
   public:
    explicit Data(Shared<StoreHomeData> row);
    Shared<StoreHomeData> model;

    int16_t Code() const { return model->code; }
    int16_t Index() const { return model->orderIndex; }
    int16_t LinkedStore() const { return model->LinkedStore.value_or(-1); }  // the menu that it leads to; -1: none
    const Term& DisplayTerm() const { return term_; }
    bool IsDisplayed(DateTime now) const { return term_.Contains(now); }
    Shared<DownloadPath> ProductImagePath() const;  // null: none in the language of now

   private:
    Term term_;
    mutable Shared<DownloadPath> korean_, english_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();
  static const List& DisplayList();
  static bool IsUpdateDisplayList();  // the list has changed since
  static bool HasNewItem(std::string_view checktime);
};
