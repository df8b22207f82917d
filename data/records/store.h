#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"

// --- Shared fields.

struct IStoreAsset : IAsset, ITiming {
  int32_t quantity = 0, bonusQuantity = 0;
  static const JsonFields& Fields();
};

struct IOrderedStoreAsset : IStoreAsset {
  int16_t index = 0;
  static const JsonFields& Fields();
};

struct IOrderedStoreGameMoneyAsset : IOrderedStoreAsset {
  int32_t price = 0;
  static const JsonFields& Fields();
};

struct IOrderedStoreRealMoneyAsset : IOrderedStoreAsset {
  std::string sku;  // of the platform's store
  std::optional<Channel> targetDevice;
  double price = 0;
  std::optional<double> analyticsPrice;
  static const JsonFields& Fields();
};

// --- The store's pages.

// `code` is a StoreMenuControl::STORECODE.
struct StoreMenuData : IAsset, ITiming {
  bool unLock = false;
  int16_t tabGroup = 0;  // StoreMenuControl::TAPGROUP
  int16_t orderIndex = 0;
  std::optional<int64_t> tabGroupName, tabName;
  int16_t storeType = 0;  // StorePopup::TYPE
  int16_t badgeIcon = 0;  // StoreMunuBadgeType
  std::string pointRewardID;
  std::string bannerContentsKR, bannerContentsUS;
  static const JsonFields& Fields();
};

// Banners.
struct StoreHomeData : IAsset, ITiming {
  int16_t orderIndex = 0;
  int16_t StoreMenuID = 0;
  std::optional<int16_t> LinkedStore;
  std::string bannerContentsKR, bannerContentsUS;
  static const JsonFields& Fields();
};

// --- Products.

// How a product appears on its page.
struct StoreCell {
  int16_t storeMenuID = 0;
  std::string productImage, productBgImage;
  std::optional<int32_t> productName, productDescription;
  std::optional<int16_t> badgeIconType;
  int16_t sizeType = 0;
  std::optional<int16_t> descriptionType;  // what opens at a touch: 1 a text, 2 a text with a picture
  int16_t buyCount = 0;                    // the most that a player may buy; 0: no limit
  std::string analyticsData;
  static const JsonFields& Fields();
};

struct DiamondStoreData : IOrderedStoreRealMoneyAsset, StoreCell {
  std::string currencyCode;
  std::optional<int16_t> paymentIcon;
  static const JsonFields& Fields();
};

// A bonus that comes with a diamond product.
struct CashPurchaseEventData : IAsset, ITiming {
  std::string productImage;
  PaymentCategory paymentCategory{};
  int16_t diamondStoreCode = 0;
  int16_t buyCount = 0;
  int32_t productName = 0, productDescription = 0;
  std::string productBgImage;
  static const JsonFields& Fields();
};

// Offerwalls.
struct FreeDiamondStoreData : IAsset {
  int16_t index = 0;
  std::string offerwallType;
  std::optional<int32_t> productName, productSubtitle, productDescription;
  std::string productImage, productIconImage, productBGImage;
  static const JsonFields& Fields();
};

struct RhythmPointStoreData : IOrderedStoreGameMoneyAsset, StoreCell {
  std::string eventCode;  // "1": of an event
  int16_t paymentIcon = 0;
  static const JsonFields& Fields();
};

struct HeadphoneStoreData : IOrderedStoreGameMoneyAsset, StoreCell {
  std::string eventCode;  // "1": of an event
  int16_t itemCategory = 0;
  int16_t paymentIcon = 0;
  static const JsonFields& Fields();
};

// Card packs.
struct CardStoreData : IOrderedStoreGameMoneyAsset, StoreCell {
  int16_t cardPackCode = 0;
  PaymentCategory paymentCategory{};
  int16_t iconImage = 0;
  int32_t description = 0;
  std::string eventCode;  // "1": of an event
  int16_t paymentIcon = 0;
  int32_t paymentType = 0;
  static const JsonFields& Fields();
};

// What the packs of a year hold.
struct CardPackYearData : IAsset32 {
  std::string name;
  PaymentCategory category{};
  std::string themeList;
  std::vector<std::string> iconExtra;  // 0: none
  static const JsonFields& Fields();
};

// The steps of a growing inventory.
struct CardInvenExpandStoreData : IOrderedStoreGameMoneyAsset, StoreCell {
  int32_t currentExpandCount = 0;  // places gained before
  PaymentCategory paymentCategory{};
  std::vector<std::string> productSmallImage;
  std::string eventCode;  // "1": of an event
  std::optional<int16_t> paymentIcon;
  static const JsonFields& Fields();
};

struct SpecialStoreData : IAsset, ITiming, StoreCell {
  PaymentCategory paymentCategory{};
  std::optional<int32_t> itemDetailCode;  // a card or a ticket, by category
  int16_t index = 0;
  std::optional<int32_t> description;
  std::array<std::optional<int16_t>, 2> payment;
  std::array<std::optional<int32_t>, 2> price;
  std::optional<int16_t> quantity, bonusQuantity;
  std::vector<std::string> productSmallImage;
  bool inventory = false;
  std::optional<int16_t> parentsID;  // none: shown on its own
  std::optional<bool> onedaySell;    // buyCount holds for a day
  std::array<std::optional<int16_t>, 2> paymentIcon;
  static const JsonFields& Fields();
};

struct RecommendStoreData : IOrderedStoreRealMoneyAsset, StoreCell {
  int32_t description = 0;
  std::optional<int16_t> liveThemePackageID;
  std::optional<int32_t> product;
  std::optional<PaymentCategory> paymentCategory;
  int32_t paymentType = 0;
  int16_t sellType = 0;  // 1: the server counts what is left for all players
  std::optional<int16_t> totalBuyCount;
  std::string linkData;
  std::string currencyCode;
  std::optional<int16_t> pointReward;
  std::optional<int32_t> getPoint;
  std::optional<int16_t> paymentIcon;
  std::string descriptionImage;
  std::optional<bool> onedaySell;  // buyCount holds for a day
  static const JsonFields& Fields();
};

// Cards for points that purchases bring.
struct PointRewardData : IAsset, ITiming {
  int32_t pointMaximum = 0;
  int32_t description = 0;
  int32_t quantity = 0;
  int32_t rewardName = 0;
  std::string pointColor;  // RRGGBBAA
  static const JsonFields& Fields();
};

// --- Special stores.

// Offers that open by themselves.
struct PopupStoreData : IOrderedStoreRealMoneyAsset {
  enum class PrintSight : int32_t { LOBBY, SELECT_MUSIC, INGAME, RESULT, INVENTORY, CARD_BOOK };
  enum class ActionType : int32_t {
    ENTRY,
    SHORTAGE_HEADPHONE,
    GAME_OVER,
    GAME_CLEAR,
    UNLOCK_MISSION,
    CHALLENGE_SUCCEED,
    CHALLENGE_FAILED,
    CARD_INTENSIFY,
    CARD_UPGRADE,
    CARDBOOK_REWARD
  };
  std::string productImage;
  int32_t subject = 0, description = 0, detailDescription = 0;
  PrintSight printSight{};
  ActionType actionType{};
  int16_t actionCount = 0, dayCount = 0;
  std::string analyticsData, currencyCode;
  int16_t buyCount = 0;  // 0: not for sale
  std::optional<bool> onedaySell;
  int16_t userCheck = 0;  // 0: for all, else an AttendanceType
  std::optional<int16_t> displayPeriod;
  static const JsonFields& Fields();
};

struct LobbyBgStoreData : IAsset, ITiming {
  int16_t lobbyBgID = 0;
  int16_t orderIndex = 0;
  int16_t sellType = 0;  // 0 normal, 1 limited, 2 event, 3 free
  std::optional<int32_t> sellName;
  int32_t description = 0;
  std::optional<int16_t> paymentCategory;
  std::optional<double> price;
  std::string sku;
  std::optional<Channel> targetDevice;
  std::optional<double> analyticsPrice;
  std::string currencyCode;
  std::optional<bool> isLink;  // leads to its event
  std::optional<int16_t> eventManagementID;
  std::string analyticsData;
  int16_t StoreMenuID = 0;
  std::optional<bool> isNonPurchasable;
  static const JsonFields& Fields();
};

enum class MYSTORE_GOODS_TYPE : int16_t { None = -1, FixCard, ProvidableItem, RandomBox };

// What the personal store may hold. "quantity" is called "value" here.
struct MyStoreData : IOrderedStoreGameMoneyAsset {
  std::optional<int16_t> productIcon;
  int16_t icon = 0;
  int64_t descLocale = 0;
  std::string productBgImage;
  int32_t productType = 0;
  int64_t paymentType = 0;
  int16_t bestProduct = 0;  // 1: the best offer
  MYSTORE_GOODS_TYPE goodsType{};
  std::optional<int16_t> grade, limited;  // the CardGrade of a card
  static const JsonFields& Fields();
};

// A time of the personal store, and what it costs to change its goods.
struct MyStoreInfoData : IOrderedStoreGameMoneyAsset {
  std::array<int16_t, 5> resetPaymentType{};
  std::array<int16_t, 5> icon{};
  std::array<int32_t, 5> resetPrice{};
  int16_t resetlimited = 0;
  int64_t descLocale = 0;
  int16_t storeMenuID = 0;
  static const JsonFields& Fields();
};

struct ArtistStoreData : IOrderedStoreRealMoneyAsset {
  int16_t storeMenuID = 0;
  int32_t product = 0;
  int32_t group = 0;
  int16_t artistPackID = 0;
  std::optional<int16_t> badgeIconType;
  int16_t paymentType = 0;
  std::string currencyCode;
  std::string productImage;
  int32_t productName = 0, description = 0;
  std::string descriptionImage;
  std::string analyticsData;
  std::optional<bool> isNonPurchasable;
  static const JsonFields& Fields();
};

// An artist's voice and autograph.
struct ArtistPackData : IAsset {
  int16_t playType = 0;  // of several voices: 0 the first, 1 in turn, 2 any
  int32_t artist = 0;
  bool voiceUse = false, signatureUse = false;
  std::string uiReadyBtn, uiStartBtn, uiMusicSelectBtn;
  std::vector<std::string> voicePreview;
  std::vector<std::string> voiceReady, voiceStart, voiceIngame, voiceMiss, voiceUltrarave, voiceClear, voiceGameover,
      voiceExit, voiceUpgrade, voiceShop, voiceChallClear, voiceChallFailed, voiceChallGameover, voiceRetry,
      voiceChallRetry, voiceAttendance, voicePowerUp, voiceTierUp, voiceMissionClear;
  std::string voiceMusicSelect;  // a JSON array
  std::vector<std::string> voiceLobbyTouch;
  static const JsonFields& Fields();
};
