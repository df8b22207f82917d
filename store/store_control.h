#pragma once
#include "app/records/purchase.h"
#include "app/records/reward.h"
#include "events/pass/star_pass_store_control.h"
#include "net/commands/store.h"
#include "specialstores/backgrounds/lobby_bg_store_data_control.h"
#include "specialstores/offers/popup_list_store_assist.h"
#include "specialstores/packs/artist_store_data_control.h"
#include "store/products/card_inven_expand_store_control.h"
#include "store/products/card_store_control.h"
#include "store/products/currency_store_control.h"
#include "store/products/diamond_store_control.h"
#include "store/products/recommend_store_control.h"
#include "store/products/special_store_control.h"

// How a purchase with real money ended.
struct PurchaseResult {
  IAP_RESULT result{};
  int32_t responseCode = 0;  // the game server's
  ProvideList rewards{};
  std::vector<int16_t> events{};  // bonuses that it used
  std::string transactionId{}, skuDetail{}, purchaseData{}, dataSignature{};
};

// Everything that the store does with the server: purchases, gifts, and what the player has bought and may buy. Each
// operation answers once, with 1000 or the code of what went wrong. Rewards are handed on: the caller opens their
// popups, which give them to the player.
class StoreControl {
 public:
  static void Open();  // afresh, at each sign-in
  static void Close();
  static bool IsOpened();

  using Answer = std::function<void(int32_t result)>;
  using Bought = std::function<void(int32_t result, ProvideList)>;

  // --- For the game's own currencies. What is too dear isn't sent: it answers TOO_FEW_DIAMONDS or its like.
  static void BuyRhythmPoint(const Shared<RhythmPointStoreControl::Data>&, Bought);
  static void BuyHeadphone(const Shared<HeadphoneStoreControl::Data>&, Bought);
  static void BuyCardPack(const Shared<CardStoreControl::Data>&, Bought);
  static void BuySpecial(const Shared<SpecialStoreControl::Data>&, Bought);
  static void BuyRecommend(const Shared<RecommendStoreControl::Data>&, Bought);
  static void BuyArtistPack(const Shared<ArtistStoreDataControl::Data>&, Bought);  // -1000: not for these currencies
  static void BuyCardInvenExpand(const Shared<CardInvenExpandStoreControl::Data>&, Answer);
  static PaymentCash::TYPE GetCashType(PaymentCategory);  // Diamond for what is no currency

  // --- Gifts, always for diamonds.
  static void SendGiftCardPack(int16_t code, int32_t price, int64_t targetUserObjectID, const std::string& text,
                               Answer);
  static void SendGiftHeadPhone(int16_t code, int32_t price, int64_t targetUserObjectID, const std::string& text,
                                Answer);
  static void SendGiftRhythmPoint(int16_t code, int32_t price, int64_t targetUserObjectID, const std::string& text,
                                  Answer);

  // --- For real money, through the device's own store.
  using OnPurchaseResultCallback = std::function<void(const PurchaseResult&)>;
  static void BuyDiamond(const Shared<DiamondStoreControl::Data>&, OnPurchaseResultCallback);
  static void BuyRecommendIAP(const Shared<RecommendStoreControl::Data>&, OnPurchaseResultCallback);
  static void BuyPopup(const Shared<PopupListStoreControl::Data>&, OnPurchaseResultCallback);
  static void BuyArtistPackIAP(const Shared<ArtistStoreDataControl::Data>&, OnPurchaseResultCallback);
  static void BuyMyLobbyBgIAP(const Shared<LobbyBgStoreDataControl::Data>&, OnPurchaseResultCallback);
  static void BuyStarPassIAP(const Shared<StarPassStoreControl::Data>&, OnPurchaseResultCallback);

  struct Price {
    std::string symbol, amount;
  };
  static Price GetLocalizedPriceString(const std::string& sku, double price);  // `price`: of the tables

  // --- How often the player has bought each product, by its code. The server tells; whoever sells one adds it.
  using Counts = std::map<int16_t, int64_t>;
  static Counts &SpecialUserBuyCountMap(), &CardPackCountMap(), &DiamondCountMap(), &RythemCountMap(),
      &HeadPhoneCountMap();
  static Counts& CountMap();         // of recommended products
  static Counts& LimitedCountMap();  // of these, how many are left for all players
  // 0 also while closed.
  static int64_t FindSpecialUserBuyCount(int16_t code), FindCardPackCount(int16_t code), FindDiamondCount(int16_t code),
      FindRythemCount(int16_t code), FindHeadPhoneCount(int16_t code), FindCount(int16_t code),
      FindLimitedCount(int16_t code);
  static double IntervalSeconds();  // since LimitedCountMap came; an hour when it is empty

  // --- What the server knows.
  static void GetPurchaseEvent(Answer);
  static void GetBuyCount(Answer);
  static void GetLimitedBuyCount(Answer);      // the counts have come when it answers
  static void GetMembership(Answer);           // for the wallet
  static void GetConsumableItemCount(Answer);  // tickets, for the wallet
  // Fills BuyCount and EndTime of these offers. -1000: the list is empty.
  static void IsAvailablePopupStore(const std::vector<Shared<PopupListStoreControl::Data>>&,
                                    std::function<void(int32_t result, std::vector<AvailablePopupStore>)>);

  // --- Rewards to claim.
  struct PointRewardData {
    struct Claim {
      int16_t reward;  // its code
      int32_t themeIndex;
      PaymentCategory category;
    };
    bool success = false;              // `point` has something
    std::map<int16_t, int32_t> point;  // by the reward's code; from 10000 on for rewards that the server left out
    std::vector<std::vector<std::string>> theme;  // to choose from
    std::vector<int32_t> grade;                   // one for each of them
    std::vector<bool> available;                  // one for each displayed reward: it can be claimed
    std::vector<Claim> claims;                    // these, one after the other
  };
  // With loginState the server only hears of the login, and nothing comes.
  static void GetPointRewardInfo(std::function<void(const PointRewardData&)>, bool loginState);
  // The rewards are ready for ProvideControl::Open. -7010: their cards have no room and came to the mailbox.
  static void GetPointRewardItem(int16_t code, std::optional<int32_t> card,
                                 std::function<void(bool isOk, int32_t result)>);
  static void getSelectCardItem(int64_t storeCode, int32_t cardCode, Bought);  // for a ticket

  // --- At the sign-in: the device's store starts, then what was paid but never came is settled.
  static inline int32_t ReadProductTimeout = 20;  // seconds
  static void InAppInitialize(int32_t timeout, std::function<void(bool isOk)>);
  static bool IapEnabled();

  // How the server sells the product that is called `sku` there.
  using Begin = Handle (*)(Store::Begun, int16_t code, std::string clientVersion, Channel);
  using Check = Handle (*)(Store::Checked, int64_t purchaseObjectID, std::string receipt, Channel);
  static void PutApiInfo(const std::string& sku, int16_t code, Begin, Check);  // the first one counts

  static bool IsUncompletedProduct();
  static void UpdateIncompleteTransaction(OnPurchaseResultCallback, bool forceFinish);
};
