/*
 * Carries configured values into the controls that own them. A fixed table ties each setting's
 * name to its type, its key in the configuration and any follow-up; controls register a getter and
 * a setter under the same name. ApplyConfig walks the table, reads the present value of each
 * registered setting, looks up its replacement with that value as the usual fallback, writes the
 * result back and runs the follow-up. A control has to register before ApplyConfig runs, or its
 * row is passed over.
 */
#include "data/apply_config.h"

#include "data/config.h"
#include "data/ports.h"
#include "net/network_control.h"

namespace {

using enum GameConfig;

// --- What follows a setting.

void ShowHelpButton(const SettingValue& isShown) { DataPorts::RefreshHelpButton(std::get<bool>(isShown)); }
// The value goes unused because ApplyConfig has already run the control's setter when this is
// called.
void RecheckLanguage(const SettingValue&) { DataPorts::RecheckDeviceLanguage(); }

// The bonus of a group for each grade, "none" included, and each level of its theme, from 0; and what a theme itself
// gives from level 1 on.
void FillThemeValues(const SettingValue& maxThemeLevel) {
  // Steps from EMPTY up to, but not including, NON: how many grades have a bonus at each level.
  constexpr int64_t grades = int64_t(CardGrade::NON) - int64_t(CardGrade::EMPTY);
  // Levels count from 0, hence the extra 1: at a maximum level of 4 each grade takes 5 keys. The
  // product is formed in 64 bits so that a large configured level can't overflow it, and the cap
  // keeps the highest key at 32766, which the int16_t cast below can hold. A maximum of -1 gives a
  // count of 0 and skips the loop.
  int64_t count = std::min<int64_t>(grades * (std::get<int32_t>(maxThemeLevel) + int64_t(1)), INT16_MAX);
  DataPorts::InitGradeThemeBonusMap();
  for (int32_t key = 0; key < count; ++key) {
    // The bonus codes are taken to lie consecutively in GameConfig, so key 7 reads the code 7
    // after GROUP_GRADE_THEME_BONUS_NO0. A bonus that isn't configured counts as 0.
    auto code = GameConfig(int32_t(GROUP_GRADE_THEME_BONUS_NO0) + key);
    DataPorts::SetGradeThemeBonus(int16_t(key), ConfigControl::GetSafe(0, code));
  }
  // AddThemeAbilityValue is told no level, so the order of this list is all that says which value
  // comes first.
  for (auto code : {THEME_ABILITY_VALUE_FIRST, THEME_ABILITY_VALUE_SECOND, THEME_ABILITY_VALUE_THIRD})
    DataPorts::AddThemeAbilityValue(ConfigControl::GetSafe(0, code));
}

// ---

enum Type : size_t { Int, Long, Short, Float, Double, YesNo, Text };  // the alternatives of a SettingValue

// One row of the table: `name` is what a control registers under, `type` the index its value must
// have in SettingValue, `key` where the value is looked up. A plain row leaves out `more` and ends
// after three entries.
struct Setting {
  std::string_view name;
  Type type;
  GameConfig key;
  struct {
    // Lets two settings share a key, one taking the row's float and the other its integer, with no
    // conversion between them. Configured heeds it for Float and Int only.
    bool ownPart = false;          // only a value that is stored as this type
    // Suits Text rows only, as the result is a string whatever the present value was; empty means
    // none is given.
    std::string_view byDefault{};  // instead of the present value
    // Runs after the setter, with the value just set, even when that equals the former one.
    void (*then)(const SettingValue&) = nullptr;
  } more{};
};

// Rows are applied from top to bottom, and a follow-up runs before the next row is looked at.
// Register stops at the first row of a name, so a name should stand here once; a key may recur, as
// RELEASE_BONUS_VALUE does for a Float and an Int setting. A row's type must also match the
// std::get in its follow-up, which throws on another alternative.
constexpr Setting settings[] = {
    {"SystemControl.RestartDelay", Float, TIMER_RESTART},
    {"SystemControl.BaseSoundFile", Int, BASE_SOUND_FILE_COUNT},
    {"SystemControl.SaveSoundFile", Int, SAVE_SOUND_FILE_COUNT},
    {"SystemControl.SaveNewsFile", Int, SAVE_NEWS_FILE_PERIOD},
    {"Toast.ShowTime", Float, TOAST_SHOW_TIME},
    {"Toast.Touchable", YesNo, TOAST_TOUCHABLE},
    {"NetworkControl.TimeSyncCheckRange", Float, TIMER_TIME_SYNC},
    {"LoginControl.NicknameMinLength", Int, NICKNAME_MINIMUM_LENGTH},
    {"LoginControl.NicknameMaxLength", Int, NICKNAME_MAXIMUM_LENGTH},
    {"LoginControl.PasswordMinLength", Int, MIN_PASSWORD_COUNT},
    {"LoginControl.PasswordMaxLength", Int, MAX_PASSWORD_COUNT},
    {"LoginControl.QuarvAccountID_MinLength", Int, QUARV_ACCOUNT_ID_MINIMUM_LENGTH},
    {"LoginControl.QuarvAccountID_MaxLength", Int, QUARV_ACCOUNT_ID_MAXIMUM_LENGTH},
    {"LoginControl.sequentialLoginPopupSkipTime", Int, SEQUENTIAL_LOGIN_POPUP_SKIP_TIME},
    {"LoginControl.sequentialLoginMaxWaitTime", Int, SEQUENTIAL_LOGIN_MAX_WAIT_TIME},
    {"CollectEventControl.NoteCount[0]", Int, COLLECT_EVENT_EASY},
    {"CollectEventControl.NoteCount[1]", Int, COLLECT_EVENT_NORMAL},
    {"CollectEventControl.NoteCount[2]", Int, COLLECT_EVENT_hARD},
    {"HelpControl.IsEnableHelp", YesNo, HELP_ENABLE, {.then = ShowHelpButton}},
    {"UserControl.HeadphoneChargeTermMs", Long, HEADPHONE_RECHARGE_PERIOD},
    {"UserControl.InitMaxCardInvenCount", Int, INIT_MAX_CARD_INVENTORY},
    {"UserControl.MaxCardInvenExpandCount", Int, MAX_EXPAND_CARD_INVENTORY},
    {"UserControl.MaxRechagableHeadphone", Int, MAX_RECHARGABBLE_HEADPHONE},
    {"UserControl.NicknameChangeDiamondCost", Int, NICKNAME_CHANGE_DIAMOND_COST},
    {"LeagueControl.MaxCount", Int, LEAGUE_WEEKLY_MAX_MEMBER_COUNT},
    {"LeagueControl.ForcedPromote", Short, LEAGUE_WEEKLY_FORCED_PROMOTE},
    {"InventoryControl.MaxCardLevel", Int, MAX_CARD_LEVEL},
    {"InventoryControl.MaxRCardLevel", Int, MAX_R_CARD_LEVEL},
    {"InventoryControl.MaxThemeLevel", Int, MAX_THEME_LEVEL, {.then = FillThemeValues}},
    {"InventoryControl.MaxCardScore", Int, MAX_CARD_SCORE_VALUE},
    {"InventoryControl.MaxCardEnergy", Int, MAX_CARD_ENERGY_VALUE},
    {"InventoryControl.MinRCardScore", Int, MIN_R_CARD_SCORE_VALUE},
    {"InventoryControl.MaxRCardScore", Int, MAX_R_CARD_SCORE_VALUE},
    {"InventoryControl.MaxRCardTierRange", Int, MAX_R_CARD_TIER_RANGE},
    {"InventoryControl.MaxMaterial", Int, MAX_MATERIAL_CARD},
    {"InventoryControl.Intensify_Percent_1", Int, INTENSIFY_PERCENT_1},
    {"InventoryControl.Intensify_Percent_2", Int, INTENSIFY_PERCENT_2},
    {"InventoryControl.Intensify_Percent_3", Int, INTENSIFY_PERCENT_3},
    {"InventoryControl.Intensify_Percent_4", Int, INTENSIFY_PERCENT_4},
    {"MusicRankingControl.DisplayCount", Int, MUSIC_RANKING_DISPLAY},
    {"MusicRankingControl.RefreshSummarySeconds", Long, MUSIC_RANKING_REFRESH_SUMMARY_SECONDS},
    {"MusicRankingControl.RefreshViewSeconds", Long, MUSIC_RANKING_REFRESH_VIEW_SECONDS},
    {"NewsControl.RefreshTime", Int, NEWS_REFRESH_TIME},
    {"NewsControl.LobbyEventIcon", YesNo, LOBBY_EVENT_BANNER_ICON},
    {"EventManagementControl.IsMissionNavigator", YesNo, ENABLE_MISSION_NAVIGATOR},
    {"IngameView.JudgementScoreMiss", Double, JUDGEMENT_SCORE_MISS},
    {"IngameView.JudgementScoreGood", Double, JUDGEMENT_SCORE_GOOD},
    {"IngameView.JudgementScorePerfect", Double, JUDGEMENT_SCORE_PERFECT},
    {"IngameView.JudgementScoreSuperPerfect", Double, JUDGEMENT_SCORE_SPERFECT},
    {"ScoreData.CardBalanceValue", Int, CARD_BALANCE_VALUE},
    {"ScoreData.NoteBalanceValue", Int, NOTE_BALANCE_VALUE},
    {"ScoreData.DifficultyBonusEasy", Double, DIFFICULT_BONUS_EASY},
    {"ScoreData.DifficultyBonusNormal", Double, DIFFICULT_BONUS_NORMAL},
    {"ScoreData.DifficultyBonusHard", Double, DIFFICULT_BONUS_HARD},
    {"IngameView.FeverLevel_1_Score", Double, FEVER_LEVEL_SCORE_1},
    {"IngameView.FeverLevel_2_Score", Double, FEVER_LEVEL_SCORE_2},
    {"IngameView.FeverLevel_3_Score", Double, FEVER_LEVEL_SCORE_3},
    {"IngameView.FeverLevel_4_Score", Double, FEVER_LEVEL_SCORE_4},
    {"IngameView.FeverLevelEnterCount", Int, FEVER_LEVEL_ENTER_COUNT},
    {"IngameView.FeverLevel_1_Enter", Float, FEVER_LEVEL_ENTER_1},
    {"IngameView.FeverLevel_2_Enter", Float, FEVER_LEVEL_ENTER_2},
    {"IngameView.FeverLevel_3_Enter", Float, FEVER_LEVEL_ENTER_3},
    {"IngameView.FeverLevel_4_Enter", Float, FEVER_LEVEL_ENTER_4},
    {"IngameView.FeverLevel_5_Enter", Float, FEVER_LEVEL_ENTER_5},
    {"IngameView.LifeGaugeMax", Float, LIFE_GAUGE},
    {"IngameView.LifeGaugeEasyPenalty", Float, LIFE_EASY_PENALTY},
    {"IngameView.LifeGaugeEasyRecover", Float, LIFE_EASY_RECOVER},
    {"IngameView.LifeGaugeEasyCardPenalty", Float, LIFE_EASY_CARD_PENALTY},
    {"IngameView.LifeGaugeEasyCardRecover", Float, LIFE_EASY_CARD_RECOVER},
    {"IngameView.LifeGaugeNormalPenalty", Float, LIFE_NORMAL_PENALTY},
    {"IngameView.LifeGaugeNormalRecover", Float, LIFE_NORMAL_RECOVER},
    {"IngameView.LifeGaugeNormalCardPenalty", Float, LIFE_NORMAL_CARD_PENALTY},
    {"IngameView.LifeGaugeNormalCardRecover", Float, LIFE_NORMAL_CARD_RECOVER},
    {"IngameView.LifeGaugeHardPenalty", Float, LIFE_HARD_PENALTY},
    {"IngameView.LifeGaugeHardRecover", Float, LIFE_HARD_RECOVER},
    {"IngameView.LifeGaugeHardCardPenalty", Float, LIFE_HARD_CARD_PENALTY},
    {"IngameView.LifeGaugeHardCardRecover", Float, LIFE_HARD_CARD_RECOVER},
    {"IngameView.JudgementLifeGood", Float, LIFE_JUDGEMENT_GOOD},
    {"IngameView.JudgementLifePerfect", Float, LIFE_JUDGEMENT_PERFECT},
    {"IngameView.JudgementLifeSuperPerfect", Float, LIFE_JUDGEMENT_SPERFECT},
    {"IngameView.DelayMillisecondsMax", Int, MAX_DELAY_MILLISECONDS},
    {"GameControl.RPBonus", Int, RP_BONUS},
    {"GameControl.RPBonusRevision", Int, RP_BONUS_REVISION},
    {"GameControl.RPBonusEasy", Int, RP_BONUS_EASY},
    {"GameControl.RPBonusNormal", Int, RP_BONUS_NORMAL},
    {"GameControl.RPBonusHard", Int, RP_BONUS_HARD},
    {"GameControl.ReleaseBonusDays", Short, RELEASE_BONUS_DAYS},
    {"GameControl.BirthdayBonusDays", Short, BIRTHDAY_BONUS_DAYS},
    {"GameControl.ReleaseBonusValue", Float, RELEASE_BONUS_VALUE, {.ownPart = true}},
    {"GameControl.BirthdayBonusValue", Float, BIRTHDAY_BONUS_VALUE, {.ownPart = true}},
    {"GameControl.ReleaseBonusRhythmPoint", Int, RELEASE_BONUS_VALUE, {.ownPart = true}},
    {"GameControl.BirthdayBonusRhythmPoint", Int, BIRTHDAY_BONUS_VALUE, {.ownPart = true}},
    {"GameControl.GoogleLoginValue", YesNo, GOOGLE_LOGIN_VALUE},
    {"GameControl.FacebookLoginValue", YesNo, FACEBOOK_LOGIN_VALUE},
    {"GameControl.AppleLoginValue", YesNo, APPLE_LOGIN_VALUE},
    {"QuarvAccountControl._isQuarvAccountJoinEventPopup", YesNo, QUARV_ACCOUNT_JOIN_EVENT_POPUP},
    {"MessageControl.RefreshTime", Int, MESSAGE_REFRESH_TIME},
    {"AttendanceControl.GiftBoxCode", Short, ICON_GIFT_BOX_CODE},
    {"EventAttendanceControl.GiftBoxCode", Short, ICON_EVENT_GIFT_BOX_CODE},
    {"ViewControl.LoadingTipCount", Int, LOADING_TIP_COUNT},
    {"ViewControl.LoadingTipStarCount", Int, LOADING_TIP_STAR_COUNT},
    {"ViewControl.LoadingTipMusicBattleCount", Int, LOADING_TIP_MUSICBATTLE_COUNT},
    {"ViewControl.LoadingTipTerm", Float, LOADING_TIP_TERM},
    {"ProfileControl.FixedReplaceProfileCode", Int, FIXED_REPLACE_PROFILE},
    {"AttendanceControl.AnniversaryCode", Short, ICON_ANNIVERSARY_CODE},
    {"ViewControl.SelectMemberLoadingTipCount", Int, SELECT_MEMBER_LOADING_TIP_COUNT},
    {"ViewControl.SelectMemberLoadingTipTerm", Float, SELECT_MEMBER_LOADING_TIP_TERM},
    {"ViewControl.MemberBubbleCount", Int, LOBBY_BUBBLE_COUNT},
    {"LobbyBgDataControl.DefaultBG", Text, DEFAULT_BG_LIST},
    {"CardBookControl.UpdateNotice", Int, CARD_BOOK_UPATE_NOTICE},
    {"CardBookControl.BadgeGo", Text, CARD_BOOK_BADGE_GO},
    {"StoreControl.ReadProductTimeout", Int, READ_PRODUCT_TIMEOUT},
    {"UpdateNoticeControl.RefreshTime", Int, UPDATE_NOTICE_REFRESH_TIME},
    {"VimbrelLeagueControl.RankingSeparate", Int, VIMBREL_LEAGUE_RANKING_SEPARATE},
    {"InventoryControl.ExtraThemeBonus", Text, EXTRA_THEME_BONUS, {.byDefault = "[0,0,0,1,2,3,4,5,6,7,8,9,10]"}},
    {"LiveThemeControl.IsLiveThemeOpen", YesNo, LIVE_THEME_BOOK_OPEN},
    {"LocaleControl.IsOnJapanese", YesNo, LANGUAGE_JAPANESE_ON, {.then = RecheckLanguage}},
    {"CardBookControl.IsAddLimitedThemePoint", YesNo, CARDBOOK_ADD_LIMITED_THEMEPOINT_ON},
    {"ArtistPackDataControl.IsOnArtistPack", YesNo, ARTIST_PACK_SYSTEM},
    {"MyLobbyControl.SlideAppearTime", Int, LOBBY_BG_SLIDE_APPEAR_TIME},
    {"MyLobbyControl.MaxEquipBGCount", Int, LOBBY_BG_SLIDE_MAX_COUNT},
    {"MyLobbyControl.ARICon", YesNo, LOBBY_AR_ICON},
    {"QuarvAccountControl._isEnableQuarvAccountJoin", YesNo, ENABLE_QUARV_ACCOUNT_JOIN},
    {"MusicBattleControl.IsEnableMusicBattle", YesNo, ENABLE_MUSIC_BATTLE},
};

// A static inside a function is built on the first call, so objects in other source files can
// register during their own initialization, whatever order the files are initialized in.
// std::less<> lets a string_view be looked up without building a string first.
std::map<std::string, ConfiguredSetting::Access, std::less<>>& Accesses() {  // filled before main
  static std::map<std::string, ConfiguredSetting::Access, std::less<>> accesses;
  return accesses;
}

// The one that an earlier folder has.
const ConfiguredSetting timeSync{"NetworkControl.TimeSyncCheckRange", &NetworkControl::TimeSyncCheckRange};

// The alternative held by `present` decides which overload is asked, so a setting keeps its type:
// an int32_t of 20 is looked up as int32_t, and 20 comes back if the configuration has nothing
// usable.
SettingValue Configured(const Setting& setting, const SettingValue& present) {
  auto lookUp = [&]<class T>(const T& byDefault) -> SettingValue {
    // GetSafeValue is written for these two types alone, so the test must be made at compile time
    // for the lambda to build for a string. Example: a row holds integer 30 and no float.
    // ReleaseBonusValue then keeps its present float, while ReleaseBonusRhythmPoint becomes 30;
    // plain GetSafe would have turned the former into 30.0.
    if constexpr (std::same_as<T, float> || std::same_as<T, int32_t>)
      if (setting.more.ownPart) return ConfigControl::GetSafeValue(byDefault, setting.key);
    return ConfigControl::GetSafe(byDefault, setting.key);
  };
  // A byDefault text displaces the present value as fallback, so such a setting returns to that
  // text, not to what the control held, when the configuration lacks it.
  return setting.more.byDefault.empty() ? std::visit(lookUp, present) : lookUp(std::string(setting.more.byDefault));
}

}  // namespace

// Fails at registration, not in ApplyConfig, when a control and the table disagree. Thrown from
// the initializer of a global object, the exception can't be caught and ends the program.
void ConfiguredSetting::Register(std::string_view name, size_t type, Access access) {
  auto setting = std::ranges::find(settings, name, &Setting::name);
  if (setting == std::end(settings) || setting->type != type)
    throw std::invalid_argument(fmt::format("no setting of this type is configured as {}", name));
  // A second registration under a name replaces the first.
  Accesses()[std::string(name)] = std::move(access);
}

void ApplyConfig() {
  for (auto& setting : settings) {
    auto access = Accesses().find(setting.name);
    if (access == Accesses().end()) continue;
    // Nothing is caught here: if a getter, setter or follow-up throws, the rows below it stay
    // unapplied.
    SettingValue value = Configured(setting, access->second.get());
    access->second.set(value);
    if (setting.more.then) setting.more.then(value);
  }
}
