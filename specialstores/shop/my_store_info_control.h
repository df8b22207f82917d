#pragma once
#include "app/records/reward.h"
#include "content/pending.h"
#include "data/records/store.h"
#include "foundation/term.h"
#include "net/records.h"

// The player's personal store: a few goods that the server picks for him, and picks anew each day or for a price.
class MyStoreInfoControl {
 public:
  static constexpr std::string_view CLASSNAME = "MyStoreInfoControl";

  class Data {  // a line-up
   public:
    explicit Data(Shared<MyStoreInfoData> row)
        : assetData(std::move(row)), sale_(TypeUtility::ToTerm(*assetData, 0, 0)) {}
    Shared<MyStoreInfoData> assetData;
    std::optional<MyStoreInfo> info;  // what the server sells this player; none: it hasn't been asked

    int16_t Code() const { return assetData->code; }
    const Term& DisplayTerm() const { return sale_; }
    bool IsDisplayed(DateTime now) const { return sale_.Contains(now); }
    bool IsUnlimited() const { return sale_.EndAt() == DateLast; }
    DateTime EndTime() const { return sale_.EndAt(); }
    std::string DescLocale() const;  // what explains it

    // --- New goods for a price. It rises, and stays the same from the fifth time on.
    int32_t Resetlimited() const { return assetData->resetlimited; }
    int32_t RemainCount() const { return std::max(Resetlimited() - info->resetCount, 0); }
    struct ResetPagePrice {
      int16_t ResetPaymentType;
      Shared<DownloadPath> ResetIcon;
      int32_t ResetPrice;
    };
    ResetPagePrice GetResetPagePrice(int32_t refreshCount) const;

   private:
    Term sale_;
  };

  static void Open();
  static void Close();
  static Shared<Data> DisplayData();                 // the line-up on sale; null: none
  static void DisplayDataInit();                     // there is none any more
  static AssetControl::DownloadPaths GetPathList();  // its pictures

  // --- Marks and times, by the server's clock.
  static inline bool IsNew = true;                // goods that the player hasn't seen
  static inline bool IsSellTimeEndPopup = false;  // the player's goods are no longer for sale
  static void SetSellTimeEnd();                   // ... and he knows
  static bool IsSellNextEvent();                  // the next sale has begun
  static bool IsItemRefreshTime(DateTime now);    // new goods have come. Also while they are asked for
  static bool IsSellEndTime();                    // the present sale is over
  static bool IsSellEndTimeNewCheck();            // the same, also without a store
  static TimeSpan GetItemRefreshRemainTime();     // until new goods come by themselves
  static DateTime RefreshTime();                  // then
  static bool IsUnableRefresh(DateTime now);      // that is so near that nobody should pay for new ones

  // --- The server.
  using Answer = std::function<void(int32_t result)>;
  static void GetMyStoreInfo(Answer);    // -6050: there is none now
  static void ResetMyStoreList(Answer);  // new goods for a price; the caller takes it. -6052: not now
  // The caller takes the price, and gives the rewards.
  static void BuyMyStore(int64_t objectID, std::function<void(int32_t result, const std::vector<RecentProvide>&)>);
};
