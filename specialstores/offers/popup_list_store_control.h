#pragma once
#include "data/records/store.h"
#include "foundation/term.h"
#include "net/enums.h"
#include "store/products/product_table.h"

// Offers for real money that open by themselves: for everybody, for new players, and for those who come back.
class PopupListStoreControl {
 public:
  static constexpr std::string_view CLASSNAME = "PopupListStoreControl";

  class Data {
   public:
    explicit Data(Shared<PopupStoreData> row);
    Shared<PopupStoreData> model;

    // --- The player's own, as the server tells them.
    int32_t BuyCount = 0;  // how often he may still buy it
    DateTime EndTime;      // of the offer

    int16_t Code() const { return model->code; }
    const std::string& Sku() const { return model->sku; }
    double Price() const { return model->price; }
    double AnalyticsPrice() const { return model->analyticsPrice.value_or(0); }
    const std::string& AnalyticsData() const { return model->analyticsData; }
    const std::string& CurrencyCode() const { return model->currencyCode; }
    std::string Subject() const, Description() const, DetailDescription() const;
    bool OneDaySell() const { return model->onedaySell.value_or(false); }
    int16_t UserCheck() const { return model->userCheck; }  // 0: for all, else an AttendanceType

    const Term& DisplayTerm() const { return term_; }
    bool IsDisplayed(DateTime now) const { return term_.Contains(now); }
    bool IsPeriod() const { return model->timeEndAt.has_value(); }  // it ends
    const Shared<DownloadPath>& ProductImagePath() const { return image_.Path(); }

   private:
    Term term_;
    LocalizedPicture image_;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there is no such offer
  static bool OneDaySellAvailable();       // some are for a day

  // --- On display for this player, as of the last update.
  static void GetDisplayList();  // updates them
  static const List& NewAndComebackPopupStoreList();
  static const List& EventPopupStoreList();  // for everybody
  static const List& OpenDataList();         // all
  static bool IsBuyCountCheck();             // updates them, too; something is left to buy
  static inline bool IsBuy = false;          // something was bought. Whoever opened the offers takes it back

  // --- The player has closed a list for today. `type`: NONE is that for everybody.
  static bool SameTodayCheck(AttendanceType);
  static void TodayCheckSave(AttendanceType);
};
