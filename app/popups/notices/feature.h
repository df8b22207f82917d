#pragma once
#include "app/popups/notices/notice.h"
#include "app/records/reward.h"

// Notices of single parts of the game: cards, live themes, records, leagues, the music battle, rewards.
namespace ViewControl {

extern const CodedNotice OpenCadBookDetailHelpPopup;
extern const CodedNotice InventoryThemeEquipFailedPopup, InventoryAllUnEquipFailedPopup, InventoryLockFailedPopup;
Ref<Popup> OpenUnAvailableCard(Answer = {});
void OpenInventoryFullPopup(Done = {});
void OpenSelectCardFullPopup(const Done& = {});
Ref<Popup> OpenLiveThemeLivePhotoLoadFailPopup(Done = {});

extern const CodedNotice OpenMonthlyAchievementPopup, OpenGetRecordErrorPopup;
extern const CodedNotice GetUserInfoFailedPopup, GetUserCardbookInfoFailedPopup;

extern const CodedNotice OpenGetMusicBattleInfoFailedPopup, OpenMusicBattleRewardInfoPopup;
extern const CodedNotice OpenNotMatchDayPopup, OpenNotPlayTimePopup, OpenNotOpenMusicBattlePopup;
extern const CodedNotice OpenMusicBattlePlayCountExceedPopup, OpenMusicBattleEndSeasonPopup;
extern const Notice OpenMusicBattleJoinDenied;

Ref<Popup> OpenArenaIsNotProgress(const std::string& message, Done = {});
Ref<Popup> OpenArenaEnterEndTimePopup(Done = {});
Ref<Popup> OpenArenaEndCalculatingPopup(Done = {});
extern const Notice OpenNotEnteredArenaTimePopup;
extern const Notice OpenNotATimeReceiveFreeMICPopup, OpenAlreadyReceivedFreeDailyMICPopup;
Ref<Popup> OpenFailedEntryArenaConditionPopup(int32_t arenaClass, const Done& = {});  // the class isn't told
Ref<Popup> OpenFailedEntryArenaConditionPopup(const Done& = {});
Ref<Popup> OpenSucceedRecieveFreeMicPopup(int32_t count, const Done& = {});  // nor is the count

Ref<Popup> OpenPointRewardItemDetail(int32_t text, const Done& = {});
void StarPassTierBuyReward(const std::string& currentTier, const std::string& boughtCount, Done = {});
void ConfirmEventSelectCardPopup(int32_t selectCard, Done = {});
Ref<Popup> OpenDuplicateRewardSupPopup(Done = {});
struct DuplicateItem {  // that the player has already; one of the two
  std::optional<int16_t> lobbyBgCode;
  std::optional<int32_t> profileCode;
};
Ref<Popup> OpenDuplicateRewardNoticePopup(std::span<const DuplicateItem>, std::function<void(const PopupResult&)>);

// --- The collections: the card book, and the book of live themes once there is one.
void OpenMyCollectionPopupOrCardBookScene(Done, Done opened);
Action OpenCardBook();  // the step that leads there
Action OpenLiveThemeBook();
// Tells which groups of the player's card book rose, and forgets it. `showGradeUp` false: only forgets it.
void OpenCardBookGradeupPopup(Done, bool showGradeUp);

}  // namespace ViewControl
