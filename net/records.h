#pragma once
#include "foundation/record.h"
#include "net/enums.h"
#include "net/records_fwd.h"

// What the server sends, as the commands hand it on. Times are milliseconds of the server's clock. Those that others
// own and fill are declared in records_fwd.h.

// --- Players.

struct LeaderCard {  // the card that a player shows
  int32_t cardID = 0;
  CardGrade grade{};
  int16_t level = 0;
  static const JsonFields& Fields();
};

struct User {  // what everybody sees of a player
  int64_t objectID = 0;
  std::string nickname;
  int16_t specialUserCode = 0;  // SPECIAL_USER_TYPE
  int32_t userType = 0;         // AttendanceType
  std::optional<int32_t> profileCode;
  std::optional<LeaderCard> leaderCard;
  static const JsonFields& Fields();
};

struct Player : User {  // the one who is signed in
  Channel channel{};
  Language language{};
  TutorialStep tutorialStep{};
  int32_t cardInvenExpandCount = 0, maxCardInvenCount = 0;
  int32_t diamond = 0, freeDiamond = 0;
  int32_t rhythmPoint = 0, freeRhythmPoint = 0;
  int32_t headphone = 0, freeHeadphone = 0;
  int32_t nicknameChanger = 0;
  int64_t lastHeadphoneCharge = 0;
  int32_t quarvCoin = 0, freeQuarvCoin = 0;
  int32_t themeChanger = 0;
  std::optional<int32_t> myLobbyBg;
  int64_t lastLogin = 0;
  std::optional<int16_t> artistPack;
  std::optional<std::vector<int32_t>> equipedLobbyBgList;  // none: of a player who never chose several
  std::optional<int32_t> musicBattleCode;                  // season whose reward waits
  static const JsonFields& Fields();
};

struct CardInfo {
  int64_t cardObejctID = -1;
  int32_t cardID = -1, cardGrade = -1, cardLevel = -1;
  static const JsonFields& Fields();
};

struct PlayerInfo {  // the profile
  std::string uiColorTop, uiColorBottom;
  std::optional<CardInfo> repCardInfo;
  std::optional<int32_t> repThemeCode;
  std::vector<CardInfo> repThemeCardList;
  std::optional<int16_t> repLobbyBgCode;
  std::string stateMsg;
  static const JsonFields& Fields();
};

struct StatisticsInfo {
  std::optional<int16_t> category, type;
  std::string target;
  std::optional<int32_t> value;
  std::optional<int64_t> updatedAt, endAt;
  static const JsonFields& Fields();
};

struct SearchUserInfo {
  int64_t objectID = 0;
  std::optional<int32_t> profileImage, leagueWeeklyID;
  std::string nickname;
  static const JsonFields& Fields();
};

// --- Signing in.

struct Authentication {
  int64_t userObjectID = 0;
  AuthProvider provider{};
  std::string userID, localPassword;
  static const JsonFields& Fields();
};

struct LoginResponse {
  std::optional<Player> player;
  int16_t specialUserCode = 0;
  std::string nickname;
  int64_t authObjectID = 0, createdAt = 0;
  int32_t userType = 0, playTimeTakeable = 0, playTimeStatus = 0;
  static const JsonFields& Fields();
};

struct DisconnectResponse {  // how the player signs in once the link to another service is gone
  int32_t provider = 0;
  std::string accountCode, accessToken;
  static const JsonFields& Fields();
};

struct CheckQuarvSSORewardEntity {
  int32_t enable_reward = 0;
  static const JsonFields& Fields();
};

// --- Rewards, mailbox, items.

struct RecentProvide {  // one granted reward
  std::string tag;      // which grant it belongs to; may be empty
  std::optional<PaymentCategory> item;
  int32_t quantity = 0;
  Json context;  // a list; what is in it depends on the item
  int32_t providableItemCode = 0;
  static const JsonFields& Fields();
};

struct RecentProvideWithEvents {
  std::vector<RecentProvide> recentProvidedList;
  std::vector<int16_t> effectedEvent;  // codes of the events that a purchase counted towards
  static const JsonFields& Fields();
};

struct Message {
  int64_t objectID = 0;
  std::optional<PaymentCategory> provideItem;
  std::optional<int32_t> quantity;
  std::optional<std::string> sender;  // none: from the operators
  MessageType type{};
  std::string subject, description;
  MessageStatus status{};
  int64_t expiredAt = 0;
  std::string provideItemSub;
  bool isLimited = false;
  static const JsonFields& Fields();
};

struct ConsumableItemCount {
  PaymentCategory paymentCategory{};
  int32_t code = 0;
  int64_t count = 0;
  static const JsonFields& Fields();
};

struct DuplicateItem {
  int64_t objectID = 0, owner = 0;
  std::optional<int32_t> profileCode, bgCode;
  int64_t createdAt = 0;
  static const JsonFields& Fields();
};

struct DuplicateItemCheck {
  bool isAvailableToPurchase = false;
  std::vector<DuplicateItem> items;
  static const JsonFields& Fields();
};

// --- Cards.

struct Card {  // one that the player owns
  int64_t objectID = 0;
  int16_t energy = 0, score = 0, level = 0;
  int32_t cardID = 0;
  CardGrade grade{};
  bool isEquip = false, isLock = false, isPrism = false;
  static const JsonFields& Fields();
};

struct CardIntensify {
  std::vector<CardIntensifyResult> intensifyResult;  // one for each card used up
  std::optional<Card> card;
  std::optional<RecentProvide> provide;
  static const JsonFields& Fields();
};

struct CardBookCardData {
  int32_t cardID = 0;
  CardGrade grade{};
  int64_t createdAt = 0;
  static const JsonFields& Fields();
};

struct CardBookThemePointData {
  int32_t groupID = 0, themeID = 0, themePoint = 0;
  static const JsonFields& Fields();
};

struct CardBookInfo {
  std::vector<CardBookCardData> cardList;
  std::vector<CardBookThemePointData> themePointList;
  int16_t cardRewardCode = 0, themeRewardCode = 0;
  int32_t totalBuff = 0;
  static const JsonFields& Fields();
};

struct LiveThemeCard {
  int64_t objectID = 0;
  int16_t cardID = 0;
  bool isEquip = false, isBackground = false;
  std::optional<int16_t> soundState, videoState;
  static const JsonFields& Fields();
};

struct FirstClearReward {  // the card that is offered for the first clear of a song
  int32_t CardID = 0, Level = 0, Grade = 0;
  static const JsonFields& Fields();
};

// --- Missions and contents.

struct MissionInfo {
  int16_t code = 0;
  int32_t category = 0;
  int32_t status = 0;  // 1: complete, the reward waits
  int32_t progress = 0, progressId = 0;
  int64_t createdAt = 0;
  Json conditionScript;  // {"difficult": 2, ...}; null when the table's own conditions hold
  int16_t eventCode = 0, groupCode = 0;
  int64_t startedAt = 0, endedAt = 0;
  int16_t starPassID = 0;
  static const JsonFields& Fields();
};

struct MusicContentInfo {
  enum class Type : int16_t { Picture = 1, Video };
  enum class Status : int16_t { NotHave, Receivable, Have };
  int16_t contentsCode = 0;
  Type type{};
  Status status{};
  int16_t tabCode = 0;
  static const JsonFields& Fields();
};

struct ARRewardStatus {
  int32_t contentsCode = 0, status = 0;
  static const JsonFields& Fields();
};

struct SimpleNotice {  // the server's announcement
  int16_t code = 0;
  std::string commentKR, commentEN;
  int16_t intervalTime = 0;
  bool isEnable = false;
  std::optional<int64_t> timeStartAt, timeEndAt;
  static const JsonFields& Fields();
};

struct StageStart {
  std::vector<SimpleNotice> simpleNotice;
  int32_t version = 0;  // of the notices
  static const JsonFields& Fields();
};

// --- Stores.

struct BuyCount {
  int16_t cardpackcode = 0, headphonecode = 0, diamondcode = 0, rythemcode = 0, specialcode = 0, recommendcode = 0;
  int64_t buyCount = 0;
  static const JsonFields& Fields();
};

struct LimitedBuyCount {
  int16_t code = 0;
  int64_t remainCount = 0;
  static const JsonFields& Fields();
};

struct MembershipReward {
  std::string code, product, totalCount;
  int64_t lastUpdate = 0;
  static const JsonFields& Fields();
};

struct PointRewardInfo {
  int32_t pointDataCode = 0, point = 0;
  bool isAvailable = false;
  int16_t grade = 0;
  std::vector<std::string> themeList;
  int16_t category = 0;
  static const JsonFields& Fields();
};

struct PurchaseEventStatus {
  int16_t code = 0, count = 0;
  static const JsonFields& Fields();
};

struct ArtistPackContext {
  int64_t owner = 0;
  int16_t artistPackCode = 0;
  int64_t createdAt = 0;
  static const JsonFields& Fields();
};

struct AvailablePopupStore {
  int32_t storeCode = 0, count = 0;
  int64_t endDate = 0;
  static const JsonFields& Fields();
};

struct MyStoreInfo {  // the personal store's line-up
  struct MyStore {
    int64_t objectID = 0;
    std::optional<int32_t> cardID;
    int16_t availableCount = 0, goodsType = 0, myStoreDataCode = 0;
    static const JsonFields& Fields();
  };
  int16_t infoDataCode = 0;
  std::vector<MyStore> storeList;
  int16_t resetCount = 0;
  static const JsonFields& Fields();
};
