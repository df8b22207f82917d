#pragma once
#include "app/popups/popup_params.h"
#include "content/types.h"

// What the popups of rewards show.

class ProvideData;  // one granted reward
using ProvideList = std::vector<Shared<ProvideData>>;

enum class ProvideType : int32_t {  // which rewards a popup tells of
  Unlock,
  Card,
  Diamond,
  Rhythm,
  Ticket,  // headphones
  NicknameChanger,
  CardInventoryExpand,
  Special,  // Quarv coins
  ThemeChanger,
  SelectCard,
  MaterialCard,
  JumpUpTicket,
  Profile,
  LiveThemeCard,
  Sound,
  Video,
  MyLobbyBg,
  TierPoint,
  PointRewardSelect,
  ArtistPack,
  ArtistPackPackage,
  EventSelectCard,
  All,
};

struct ProvideParam {
  ProvideType type = ProvideType::All;
  std::string icon{}, title{}, message{}, btnOkText{};
  bool isStore = false;
  bool gradeUp = true;  // after cards, tells which groups of the card book rose
  bool showAd = false;  // offers to double rhythm points
};

enum class RewardPopupType : int32_t {  // in the order of the popup's blocks; those up to Profile have a clip
  Diamond,
  RhythmPoint,
  Headphone,
  Unlock,
  QuarvCoin,
  ThemeChanger,
  SelectCard,
  MaterialCard,
  JumpUpTicket,
  Profile,
  Mic,
  ArenaCoin,
  Sound,
  Video,
  MyLobby,
  StarPass_Tier,
  TierPoint,
  ArtistPack,
  ArtistPackPackage,
  EventSelectCard,
};

struct RewardBonus {  // of rhythm points
  std::string text;
  bool isValid = false;
  int32_t bonus = 0;
  int16_t leagueClass = 0;
  Color classColor;
};

struct RewardLiveThemeItem {
  std::string artistName, itemName;
};

struct LobbyBgStoreData;
struct ArtistStoreData;

struct RewardPopupParams : PopupParams {
  RewardPopupType type{};
  int32_t value = 0;
  Shared<DownloadPath> itemPath;
  RewardBonus burningTime, comeback, leagueBonus, anniversaryBonus;
  std::vector<Shared<DownloadPath>> profileList;
  std::vector<RewardLiveThemeItem> soundList, videoList;
  Shared<LobbyBgStoreData> myLobbyData;
  std::string profileMsg;
  std::string btnUseText;
  bool isStore = false;  // offers to use it at once
  bool showAd = false;
  std::string adText, freeText, moreText;
  std::function<void(Ref<class Popup>)> callbackClickedAd, callbackClickedUse;
  std::string starPassCurrentTier, starPassUpCountTier;
  Shared<ArtistStoreData> artistStoreData;
  int16_t artistPackCode = 0;
  bool artistPackVoiceOn = false, artistPackSignOn = false;
  std::vector<std::string> artistPackNameList;
  std::string eventSelectCardDesc;
};

// After a reward that the player has already: it became diamonds.
struct DuplicateRewardSubPopupParams : PopupParams {
  int32_t rewardCountText = 0;
};
// Before a purchase of something that the player has.
struct DuplicateRewardNoticePopupParams : PopupParams {
  std::string itemsTitleText;
};

struct GradeUpPopupParams : PopupParams {
  int32_t itemCount = 0;
  std::function<void(Ref<class Popup>, int32_t index, Ref<Object> item)> createItemCallback;
};

struct SelectMyCollectionPopupParams : PopupParams {
  std::string liveThemeBookText, cardBookText;
  bool liveThemeBookNewMark = false, cardBookNewMark = false;
  std::function<void()> liveThemeBookCallback, cardBookCallback;
};
