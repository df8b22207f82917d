#pragma once
#include "net/enums.h"
#include "store/products/product_table.h"

// Card packs. Two of them are free for a rewarded video, and come first while there is one.
class CardStoreControl {
 public:
  static constexpr int16_t FreeNormalCardPackCode = 900, FreePremiumCardPackCode = 901;

  class Data : public PricedProduct<CardStoreData> {
   public:
    explicit Data(Shared<CardStoreData> row);

    int16_t PaymentIcon() const { return model->paymentIcon; }
    int16_t CardPackCode() const { return model->cardPackCode; }
    PaymentCategory PaymentCat() const { return model->paymentCategory; }
    int32_t Description() const { return model->description; }  // code of its text
    int32_t PaymentType() const { return model->paymentType; }
    bool IsAD() const { return AdType() != ADType(); }
    ADType AdType() const;  // the first value: it isn't free
    PaymentCash::TYPE GetBuyPaymentCashType() const;
    Shared<DownloadPath> IconPath() const;  // null as long as the picture isn't known

   private:
    mutable Shared<DownloadPath> icon_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();
  static const List& DisplayList();

  static void SortDisplayList();  // after a video was watched, or its settings came
  static bool IsExistsFreeNormalCardPack();
  static bool IsExistsFreePremiumCardPack();

  static Shared<Data> FindStoreMenuID(int16_t menu);  // the last one on that page; null: none
  static bool HasNewItem(std::string_view checktime, int16_t menu);
  static Shared<DownloadPath> PreviewPath();  // the picture behind what may be inside
};
