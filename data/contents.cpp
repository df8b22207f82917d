/*
 * Keeps the registered controls of the master tables in a map by name, and opens or closes them by
 * walking two fixed lists of names. ContentControl's constructor fills the map while static
 * objects are built, so the order of registration doesn't matter: the lists alone decide what runs
 * when. A listed name without a control is passed over. OpenAssetContents applies the
 * configuration before it opens the first control, and an error in one control is logged without
 * keeping the later ones from opening. The tables themselves are closed separately, by tag,
 * through DisposeMap.
 */
#include "data/contents.h"

#include "data/apply_config.h"
#include "data/open_storage.h"
#include "data/ports.h"

namespace {

// Each may read the ones before it: groups their major groups, cards their artists.
constexpr std::string_view openingOrder[] = {
    "URLsControl",
    "UpdateNoticeControl",
    "LocalePopupControl",
    "ExtraResourceControl",
    "SpecialTypeDataControl",
    "ThemeTypeControl",
    "ArtistTypeControl",
    "ArtistControl",
    "ThemeControl",
    "MajorGroupControl",
    "GroupControl",
    "ProfileControl",
    "ComebackAttendanceControl",
    "LeagueWeeklyInfoControl",
    "LeagueWeeklyRewardControl",
    "MusicControl",
    "CardIntensifyControl",
    "PrismControl",
    "CardControl",
    "CardPackYearControl",
    "CardStoreControl",
    "CardInvenExpandStoreControl",
    "SelectCardControl",
    "CashPurchaseEventDataControl",
    "DiamondStoreControl",
    "FreeDiamondStoreControl",
    "PopupListStoreControl",
    "MyStoreControl",
    "MyStoreInfoControl",
    "LiveThemeDataControl",
    "LiveThemeGifDataControl",
    "LiveThemeCardDataControl",
    "LiveThemeSoundDataControl",
    "LiveThemePackageDataControl",
    "CollectionAchievementDataControl",
    "CollectionPointDataControl",
    "LobbyBgDataControl",
    "LobbyBgStoreDataControl",
    "EventSelectCardControl",
    "SpecialUserControl",
    "RhythmPointStoreControl",
    "HeadphoneStoreControl",
    "SpecialStoreControl",
    "CommonControl",
    "InputControl",
    "ResultControl",
    "HelpControl",
    "ARControl",
    "ARQuizControl",
    "VimbrelLeagueRewardControl",
    "NpcControl",
    "GameControl",
    "AttendanceControl",
    "AttendanceConsecutiveControl",
    "WordFilterControl",
    "CollectEventDataControl",
    "MissionDetailControl",
    "MissionDataControl",
    "EventManagementControl",
    "EventMissionDataControl",
    "PopupHelpControl",
    "PremiumPassRewardControl",
    "FreePassRewardControl",
    "PassMissionControl",
    "StarPassStoreControl",
    "StarPassControl",
    "ArtistPackDataControl",
    "ArtistStoreDataControl",
    "GuideControl",
    "StoreMenuControl",
    "StoreNewsControl",
    "EventAttendanceControl",
    "AttendanceManagementControl",
    "PlaytimeAttendanceControl",
    "PointRewardControl",
    "MyRecordControl",
    "WorldRecordControl",
    "RecommendStoreControl",
    "MusicBattleCommonControl",
    "MusicBattleSeasonControl",
    "MusicBattleRewardControl",
    "ShareHashtagControl",
    "MusicContentsTabDataControl",
    "MusicContentsDataControl",
};

// Not the reverse. Some of these are opened elsewhere, and some of the above are never closed: they keep what they have
// until the next opening.
constexpr std::string_view closingOrder[] = {
    "LocalePopupControl",
    "ThemeTypeControl",
    "ThemeControl",
    "ArtistControl",
    "GroupControl",
    "ComebackAttendanceControl",
    "MusicControl",
    "SelectMusicControl",
    "CardIntensifyControl",
    "CardControl",
    "CardStoreControl",
    "CardInvenExpandStoreControl",
    "SelectCardControl",
    "DiamondStoreControl",
    "FreeDiamondStoreControl",
    "PopupListStoreControl",
    "RhythmPointStoreControl",
    "HeadphoneStoreControl",
    "SpecialStoreControl",
    "EventSelectCardControl",
    "MyStoreControl",
    "MyStoreInfoControl",
    "ExtraResourceControl",
    "InputControl",
    "ResultControl",
    "HelpControl",
    "HiddenGameControl",
    "NewsControl",
    "NpcControl",
    "LeagueWeeklyInfoControl",
    "LeagueWeeklyRewardControl",
    "GameControl",
    "AttendanceControl",
    "AttendanceConsecutiveControl",
    "RecommendStoreControl",
    "IntensifyEventControl",
    "CashPurchaseEventDataControl",
    "UpdateNoticeControl",
    "WordFilterControl",
    "ExtraNewsControl",
    "PopupHelpControl",
    "MyRecordControl",
    "WorldRecordControl",
    "ArtistTypeControl",
    "LiveThemeDataControl",
    "LiveThemeGifDataControl",
    "LiveThemeCardDataControl",
    "LiveThemeSoundDataControl",
    "LiveThemePackageDataControl",
    "CollectionAchievementDataControl",
    "CollectionPointDataControl",
    "StarPassControl",
    "StarPassStoreControl",
    "PassMissionControl",
    "PremiumPassRewardControl",
    "FreePassRewardControl",
    "PrismControl",
    "ArtistPackDataControl",
    "ArtistStoreDataControl",
    "GuideControl",
    "PlaytimeAttendanceControl",
    "MusicBattleCommonControl",
    "MusicBattleSeasonControl",
    "MusicBattleRewardControl",
    "SpecialTypeDataControl",
    "ShareHashtagControl",
    "MusicContentsTabDataControl",
    "MusicContentsDataControl",
};

// The steps as their owner registered them. Both have to be set: calling an empty std::function
// throws std::bad_function_call.
struct Control {
  ContentControl::Step open, close;
};
// A static inside a function is built at the first call. The ContentControl objects of other
// source files are built in no guaranteed order, so a map at file scope might not exist yet when
// the first of them registers. std::less<> allows a search by string_view without making a
// std::string.
std::map<std::string, Control, std::less<>>& Controls() {  // filled before main
  static std::map<std::string, Control, std::less<>> controls;
  return controls;
}

// Null when nobody registered under the name. The pointer stays good while others register,
// because a std::map doesn't move its entries.
const Control* Find(std::string_view name) {
  auto found = Controls().find(name);
  return found == Controls().end() ? nullptr : &found->second;
}

// Gathers all missing names into one line of the log. The result is there just so that a static
// variable can be initialised with it, which makes this run once.
bool TellMissing() {
  std::string names;
  // Goes by the opening order alone: a name that stands only in the closing order, such as
  // HiddenGameControl, isn't told when it has no control.
  for (auto name : openingOrder)
    if (!Find(name)) names += fmt::format(" {}", name);
  if (!names.empty()) DebugX::Log("these controls are missing:" + names);
  return true;
}

// Opens one control and keeps its errors to itself, so that the loop in OpenAssetContents goes on
// with the next name.
void Open(std::string_view name) {
  try {
    if (auto control = Find(name)) control->open();
    // Comes after the opening: when that throws, the version isn't handed on. It is handed on even
    // if no such control is registered, but not if the server's list has no version for it.
    if (name == "RecommendStoreControl")
      if (auto version = DataPorts::AssetVersion("RecommendStoreData")) DataPorts::SetRecommendStoreVersion(*version);
  } catch (const std::exception& error) {
    DebugX::LogWarning("{0}: {1}", name, error);
  }
}

}  // namespace

// Being in one of the two orders is enough. For an object at file scope, the exception leaves a
// static initialiser, which ends the program through std::terminate, so a misspelt name shows at
// the first start.
ContentControl::ContentControl(std::string_view name, Step open, Step close) {
  // Generic, because the two orders are arrays of different lengths and thus of different types.
  auto isIn = [name](auto& order) { return std::ranges::find(order, name) != std::end(order); };
  if (!isIn(openingOrder) && !isIn(closingOrder))
    throw std::invalid_argument(fmt::format("no content control is called {}", name));
  // An assignment, not an insertion: a second registration under the same name replaces the first.
  Controls()[std::string(name)] = {std::move(open), std::move(close)};
}

void OpenAssetContents() {
  // Initialised at the first call only, so later openings don't repeat the message.
  [[maybe_unused]] static const bool isTold = TellMissing();
  // Has to come before the loop, since UpdateNoticeControl may set it to true from its opening on.
  // Without that control it starts as true, or the loading would wait for good.
  IsUpdateNoticeLoaded = !Find("UpdateNoticeControl");  // nobody else would say so
  // Before the loop, so that a control which reads a configured setting while it opens gets the
  // applied value.
  ApplyConfig();
  for (auto name : openingOrder) Open(name);
}

// Doesn't ask whether a control was opened, and also calls some that OpenAssetContents never
// opens. A closing step therefore has to cope with a control that isn't open.
void CloseAssetContents() {
  for (auto name : closingOrder)
    if (auto control = Find(name)) control->close();
}

// Belongs after CloseAssetContents, as the controls live on these tables. The result is dropped:
// having nothing open under the tag is no error.
void CloseAssetStorages() { DisposeMap::DisposeAllByTag(std::string(assetTag)); }
