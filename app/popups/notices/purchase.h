#pragma once
#include "app/popups/notices/notice.h"
#include "app/records/purchase.h"
#include "app/records/reward.h"

// When a currency runs short, and around purchases.
namespace ViewControl {

extern const Notice OpenDiamondShortagePopup, OpenRhythmPointShortagePopup, OpenQuarvCoinShortagePopup;
extern const Notice OpenHeadphoneShortagePopup, OpenMicShortagePopup;
extern const Question OpenDiamondShortagePopup2, OpenRhythmPointShortagePopup2;  // OK leads to the store

extern const Notice OpenBuySucceedPopup, OpenSucceedBuyProfilePopup, OpenCannotBuyProfilePopup;
extern const Notice OpenBuyFailedByCanceledPopup, OpenBuyFailedFromChannelPopup;
extern const Notice OpenBuyFailedByInvenFullPopup, OpenBuyFailedByMaxCardInvenExpandPopup;
extern const Notice OpenItemUpdatePopup, OpenDisableSendGift;
Ref<Popup> OpenBuyFailedByExceptPopup(Done = {});  // without an opener who waits, the game starts all over

// --- With real money.
extern const Question OpenIapRetryPopup;
extern const FailureNotice OpenIapNetworkErrorPopup;
extern const Notice OpenBuyFailedByIAPMarketPopup;
Ref<Popup> OpenBuyFailedByIAPMarketWithMessagePopup(const std::string& message, Done = {});
Ref<Popup> OpenRestartWithAlreadyPurchase();  // the game starts all over

extern const Notice OpenInAppPurchasePopup_ExceededNumberOfPurchases;
extern const Notice OpenInAppPurchasePopup_IapUnavailableExcept, OpenInAppPurchasePopup_IapStoreFailedExcept;
extern const Notice OpenInAppPurchasePopup_NotImplementedExcept, OpenInAppPurchasePopup_ApiNotImplementedExcept;
inline Ref<Popup> OpenInAppPurchasePopup_Ok(const Done& done) { return OpenBuySucceedPopup(done); }
inline Ref<Popup> OpenInAppPurchasePopup_Cancel(const Done& done) { return OpenBuyFailedByCanceledPopup(done); }
inline Ref<Popup> OpenInAppPurchasePopup_Except(const Done& done) {
  return OpenInAppPurchasePopup_IapStoreFailedExcept(done);
}
// After these three the device and the server may know different things: the game starts all over, and nobody is told.
Ref<Popup> OpenInAppPurchasePopup_AlreadyReceived(const Done& ignored = {});
Ref<Popup> OpenInAppPurchasePopup_NetworkExcept(int32_t responseCode, const Done& ignored = {});
Ref<Popup> OpenInAppPurchasePopup_InvalidPurchaseExcept(int32_t responseCode, const Done& ignored = {});

struct MarketMessage {  // what the device's store says
  int32_t message;
  Ref<Popup> operator()(Done = {}) const;
};
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_BadJson;
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_BadData;
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_InvalidReceipt;
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_InvalidSharedSecretKey;
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_InvalidReceiveServer;
extern const MarketMessage OpenInAppPurchasePopup_IapAppleExcept_Subscription;
extern const MarketMessage OpenInAppPurchasePopup_IapGoogleExcept_GoogleIabV3AlreadyOwned;

// The popup that fits the result. `answer` hears true when the player has read it, whatever it said. `store`: the popup
// in which a membership was bought, with the code of that product.
void OpenInAppPurchaseResultPopup(Ref<Popup> store, int32_t product, IAP_RESULT, int32_t responseCode, Answer);
void OpenMembershipCompletePopup(Ref<Popup> store, int32_t product, Answer);

// --- The store.
using AmendStoreBuy = std::function<void(StoreBuyPopupParams&)>;
Ref<Popup> OpenStoreBuyPopup(Shared<StoreBuyPopupParams>, const AmendStoreBuy&, Popup::OnResultCallback);
Ref<Popup> OpenStoreBuyPopup(StoreBuyType, Shared<DownloadPath> product, Shared<DownloadPath> icon, int16_t paymentIcon,
                             bool isBasic, int32_t productName, const AmendStoreBuy&, Popup::OnResultCallback);
Ref<Popup> OpenStoreDetailPopup(const std::string& text, Done = {});
Ref<Popup> OpenPopupStoreDetailPopup(const std::string& text, Done = {});  // its text shows when it has its final size
Ref<Popup> OpenDuplicateItemInfoPopup(std::span<const std::string> texts, std::function<void(const PopupResult&)>);
Ref<Popup> OpenMembershipPopup(Done = {});

// Shows what was bought. Without a list: false.
void PlayPurchaseDonePopup(const ProvideList*, Answer, bool isCard, bool isStore, bool gradeUp, StoreBuyType);

}  // namespace ViewControl
