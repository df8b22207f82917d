#pragma once
#include "content/types.h"
#include "data/records/store.h"
#include "foundation/collections/ordered_map.h"
#include "foundation/types.h"
#include "net/enums.h"

// Artist packs as the store sells them. Several products may sell the same pack.
class ArtistStoreDataControl {
 public:
  static constexpr std::string_view CLASSNAME = "ArtistStoreDataControl";
  enum class PaymentType : int16_t {
    Free = -91,
    Cash = 0,
    Dia = 1,
    RhythmPoint = 3,
    ArenaCoin = 17,
    QuarvCoin = 32767
  };

  class Data {
   public:
    explicit Data(Shared<ArtistStoreData> row) : model(std::move(row)) {}
    Shared<ArtistStoreData> model;
    bool Purchased = false;  // the player owns its pack

    int16_t Code() const { return model->code; }
    int16_t StoreMenuID() const { return model->storeMenuID; }
    int32_t Group() const { return model->group; }
    int16_t ArtistPackID() const { return model->artistPackID; }  // that it sells
    int16_t OrderIndex() const { return model->index; }
    int16_t BgdgeIconType() const { return model->badgeIconType.value_or(0); }  // 0: none

    ArtistStoreDataControl::PaymentType PaymentType() const;
    PaymentCategory PaymentCat() const;                    // that pays for it
    const std::string& Sku() const { return model->sku; }  // empty: not sold for real money
    double Price() const { return model->price; }
    double AnalyticsPrice() const { return model->analyticsPrice.value_or(0); }
    const std::string& CurrencyCode() const { return model->currencyCode; }
    const std::string& AnalyticsData() const { return model->analyticsData; }
    bool IsNonPurchasable() const { return model->isNonPurchasable.value_or(false); }  // it is only shown

    int64_t StartAt() const { return model->timeStartAt.value_or(0); }  // of its sale, in server milliseconds; 0: open
    int64_t EndAt() const { return model->timeEndAt.value_or(0); }
    bool InvalidTime(DateTime now) const;  // the sale is over
    bool IsShown() const;                  // else its artist isn't, now

    std::string ProductName() const;
    int32_t Description() const { return model->description; }                    // code of its text
    Shared<DownloadPath> ProductImagePath() const, DescriptionImagePath() const;  // null: none
  };
  using Offers = OrderedMap<int16_t, Shared<Data>>;

  static void Open();
  static void Close();
  static bool IsOpened();
  static const Offers& Map();
  static Shared<Data> FindData(int16_t code);                      // by the product's code; null: none
  static Shared<Data> ArtistCodeFindData(int16_t artistPackCode);  // the first product with that pack; null: none

  static void ChangePurchasedState(int16_t artistPackCode, bool isOwned);
  static bool IsBuyProduct();                                        // something is shown
  static bool HasNewItem(std::string_view checktime, int16_t menu);  // of that page, since the time of its mark
};
