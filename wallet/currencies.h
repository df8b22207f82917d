#pragma once
#include "content/types.h"
#include "net/enums.h"

// Currencies, as prices and their icons name them. Which categories are cards: net/payment_category.h.
struct PaymentCash {
  enum class TYPE : int32_t { Diamond, RhythmPoint, Headphone, QuarvCoin, ArenaCoin, Mic, NONE };

  // --- The currency of a category.
  static TYPE GetPaymentCashType(PaymentCategory);
  static TYPE GetCashType(PaymentCategory);  // only what the shortage popups know: NONE for headphones

  // --- Can the player pay?
  static bool CashCountCheck(TYPE, int32_t price);  // true for what isn't paid from a balance
  static std::string GetColorPrice(bool isShortage, int32_t price);
  static std::string GetPayShortageMsg(TYPE, bool isAddUserPayText, bool isShortageColor);  // empty: no such text

  struct Max {  // the most that a counter shows
    static constexpr int32_t DIAMOND = 9'999'999, RHYTHMPOINT = 999'999'999, HEADPHONE = 99'999, QUARVCOIN = 9'999'999,
                             ARENACOIN = 9'999'999, SELECT_CARD = 999;
  };

  // --- Pictures. Null: there is none.
  enum class Cash_Size_Type : int32_t { SIZE_190X201, SIZE_80X80, SIZE_50x50, SIZE_42x37, SIZE_34x34, SIZE_30x30 };
  static constexpr int16_t NoExtraResource = 612;
  static int16_t GetCashExtraResource(TYPE, Cash_Size_Type);  // code, or NoExtraResource
  static Shared<DownloadPath> GetCashExtraResourcePath(TYPE, Cash_Size_Type);
  static Shared<DownloadPath> GetCashExtraResourcePath(int16_t extraResource);
  static Shared<Sprite> GetSprite(TYPE);
  static Shared<Sprite> GetSprite(PaymentCategory);
  static Shared<Sprite> GetSpriteOfProvidable(int32_t providableCode);
};
