#pragma once
#include "content/types.h"
#include "data/records/star_pass.h"

// Premium passes, as the store sells them on this device. Open with the master tables.
class StarPassStoreControl {
 public:
  struct Data {
    Shared<StarPassStoreData> model;
    int16_t Code() const { return model->code; }
    int16_t StarPassID() const { return model->starPassID; }
    std::string PassName() const, Description() const;
    Term DisplaySellTerm() const { return TypeUtility::ToTerm(*model, 5, -5); }
    bool IsDisplayedSellPass() const;
    const std::string& Sku() const { return model->sku; }
    double Price() const { return model->price; }
    double AnalyticsPrice() const { return model->analyticsPrice.value_or(0); }
    const std::string& CurrencyCode() const { return model->currencyCode; }
    const std::string& AnalyticsData() const { return model->analyticsData; }
    Shared<DownloadPath> ProductImagePath() const;  // in the player's language
  };

  static void Open();
  static void Close();
  static Shared<Data> GetStarPass(int32_t starPassID);  // null: it isn't sold
};
