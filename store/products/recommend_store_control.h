#pragma once
#include "store/products/product_table.h"

// What the store recommends: bundles, memberships and live themes, mostly for real money.
class RecommendStoreControl {
 public:
  class Data : public Product<RecommendStoreData> {
   public:
    explicit Data(Shared<RecommendStoreData> row, bool isOver);  // isOver: its sale; no pictures are fetched
    std::optional<std::vector<int16_t>> LinkCodes;               // it appears when one of these was bought
    bool InvalidTime = false;

    int32_t Quantity() const { return model->quantity; }
    double Price() const { return model->price; }
    double AnalyticsPrice() const { return model->analyticsPrice.value_or(0); }
    const std::string& CurrencyCode() const { return model->currencyCode; }
    std::string Sku() const;  // empty: not sold for real money
    int16_t SellType() const { return model->sellType; }
    int16_t TotalBuyCount() const { return model->totalBuyCount.value_or(0); }
    bool OneDaySell() const { return model->onedaySell.value_or(false); }  // BuyCount holds for a day
    std::string Description() const;
    int32_t ProductCode() const { return model->product.value_or(0); }
    PaymentCategory PaymentCat() const { return model->paymentCategory.value_or(PaymentCategory::CARD_PACK_SPECIAL); }
    int32_t PaymentType() const { return model->paymentType; }  // a providable code
    int16_t PaymentIcon() const { return model->paymentIcon.value_or(-1); }
    int16_t DescriptionType() const { return model->descriptionType.value_or(0); }
    PaymentCash::TYPE GetBuyPaymentCashType() const;

    int16_t PointRewardCode() const { return model->pointReward.value_or(-1); }  // that it brings points for
    int32_t GetPoint() const { return model->getPoint.value_or(0); }

    // --- A live theme: what of it the player owns already.
    bool IsLiveThemePackage() const { return model->liveThemePackageID.has_value(); }
    int16_t LiveThemePackageID() const { return model->liveThemePackageID.value_or(-1); }
    bool IsAllHave() const;
    std::vector<std::string> DuplicateText() const;

    int64_t StartAt() const { return model->timeStartAt.value_or(0); }
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    bool IsDisplayed(DateTime now) const;
    const Shared<DownloadPath>& DescriptionImagePath() const { return description_.Path(); }

   private:
    LocalizedPicture description_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<Data> Find(int16_t code);  // null: there is none
  static void UpdateDisplayList();         // for the player's account as it is now
  static const List& DisplayList();
  static const List& HideList();
  static int32_t Version();  // of the table; -1 while closed
  static void SetVersion(int32_t);

  // --- Asked while the page is open.
  static bool IsUpdateDisplayList();  // the list has changed since
  static bool IsUpdateBuyCount();     // a new day: what is sold by day can be bought again. True once

  static Shared<Data> FindStoreMenuID(int16_t menu);  // the last one on that page; null: none
  static bool HasNewItem(std::string_view checktime, int16_t menu);
};
