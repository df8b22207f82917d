/*
 * Holds what is about to be played: mode, league, song, difficulty and bonus, along with a few
 * settings of this device. Choices that outlast a session are saved in preferences, the others
 * live in variables that closing resets. Reading a choice goes through rules first: a league, a
 * battle or a hidden game can overrule what was saved. Other parts of the program reach these
 * values through ports, which are filled at static initialisation. The bonus isn't worked out on
 * reading, so it has to be set once mode and song are known.
 */
#include "stage/game_control.h"

#include "app/ports/stage.h"
#include "data/config.h"
#include "data/ports.h"
#include "foundation/event_bus.h"
#include "foundation/string.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "net/ports.h"
#include "stage/missions.h"

namespace {

struct {
  bool isOpened = false, isADFreeGamePlay = false;
} state;

// These strings are the keys of saved values. Changing one loses what players have stored under
// it.
constexpr const char *selectedMusic = "fdgsnjrgsergvern", *selectedDifficult = "cfg_dif";
constexpr const char *noteScale = "setting_note_scale", *playTime = "Once_PlayTime";
constexpr const char *bluetooth = "BLUETOOTHEARPHONES_SWITCH", *bluetoothDelay = "BluetoothEarphones_time";

const ContentControl control{"GameControl", &GameControl::Open, &GameControl::Close};

const ConfiguredSetting settings[] = {
    {"GameControl.RPBonus",                  &GameControl::RPBonus                 },
    {"GameControl.RPBonusRevision",          &GameControl::RPBonusRevision         },
    {"GameControl.RPBonusEasy",              &GameControl::RPBonusEasy             },
    {"GameControl.RPBonusNormal",            &GameControl::RPBonusNormal           },
    {"GameControl.RPBonusHard",              &GameControl::RPBonusHard             },
    {"GameControl.ReleaseBonusDays",         &GameControl::ReleaseBonusDays        },
    {"GameControl.BirthdayBonusDays",        &GameControl::BirthdayBonusDays       },
    {"GameControl.ReleaseBonusValue",        &GameControl::ReleaseBonusValue       },
    {"GameControl.BirthdayBonusValue",       &GameControl::BirthdayBonusValue      },
    {"GameControl.ReleaseBonusRhythmPoint",  &GameControl::ReleaseBonusRhythmPoint },
    {"GameControl.BirthdayBonusRhythmPoint", &GameControl::BirthdayBonusRhythmPoint},
    {"GameControl.GoogleLoginValue",         &GameControl::GoogleLoginValue        },
    {"GameControl.FacebookLoginValue",       &GameControl::FacebookLoginValue      },
    {"GameControl.AppleLoginValue",          &GameControl::AppleLoginValue         },
};

// The bool exists only to run this lambda once at static initialisation. The ports read the
// variables when they are called, so they see later changes.
const bool isFilled = [] {
  using namespace GameControl;
  Ports::GameControl_LeagueMode = [] { return int32_t(LeagueMode); };
  Ports::GameControl_SetLeagueMode = [](int32_t league) { LeagueMode = LEAGUE_TYPE(league); };
  Ports::GameControl_SelectedDifficult = [] { return int32_t(SelectedDifficult()); };
  Ports::GameControl_SetSelectedDifficult = [](int32_t difficult) {  // links from outside may ask for anything
    // Relies on the difficulties between EASY and HARD having consecutive numbers. Anything else
    // is dropped and the saved choice stays.
    bool exists = difficult >= int32_t(Difficult::EASY) && difficult <= int32_t(Difficult::HARD);
    if (exists) SetSelectedDifficult(Difficult(difficult));
  };
  Ports::GameControl_SetUriMusic = [](Ports::UriMusicType type, int32_t code) {
    UriMusicType = URI_MUSIC_TYPE(type);
    UriCode = code;
  };

  RhythmPorts::PlayMode = [] { return PlayMode; };
  RhythmPorts::IsVimbrelLeague = NetPorts::IsVimbrelLeague = &IsVimbrelLeague;
  RhythmPorts::HasHiddenGame = [] { return bool(SelectedHiddenGame); };
  RhythmPorts::IsMultiTempo = &IsMultiTempo;
  RhythmPorts::RehearsalModeState = &RehearsalModeState;
  RhythmPorts::SelectedRehearsalHUD = [] { return SelectedRehearsalHUD(); };
  RhythmPorts::SetRehearsalProgress = [](float progress) { RehearsalProgress = progress; };
  RhythmPorts::IsBluetooth = &IsBluetooth;
  RhythmPorts::BluetoothEarphonesDelayTime = &BluetoothEarphonesDelayTime;
  return true;
}();

}  // namespace

namespace GameControl {

void Open() {
  // Clears what an earlier opening left behind; it does nothing if there was none.
  Close();
  state.isOpened = true;
  CurrentGameStartTime = DateNone;
  SetAnniversaryType();
}

void Close() {
  // Thanks to this return, a league or hidden game chosen before the first Open survives the Close
  // inside it.
  if (!state.isOpened) return;
  state = {};
  OwnChapterRewards = {};
  SelectedHiddenGame = nullptr;
  LeagueMode = LEAGUE_TYPE::Weekly;
  AnniversaryBonusValue = 0;
}

bool IsOpened() { return state.isOpened; }

// --- The kind of play

bool IsVimbrelLeague() {
  // The league mode alone isn't enough: in other play modes it may still be set from before, and
  // then it doesn't count.
  return LeagueMode == LEAGUE_TYPE::Vimbrel &&
         (PlayMode == PLAYMODE_TYPE::Game || PlayMode == PLAYMODE_TYPE::HiddenGame);
}
bool IsArenaLeague() { return LeagueMode == LEAGUE_TYPE::Arena && PlayMode == PLAYMODE_TYPE::Game; }

// --- The song

int16_t SelectedMusicCode() {
  // A hidden game goes before the saved song and isn't checked for display.
  if (SelectedHiddenGame) return SelectedHiddenGame->MusicCode();
  auto code = SelectedTutorialMusicCode();
  // A saved song that is no longer displayed becomes -1, while negative codes pass as they are. So
  // 120, if not displayed, gives -1, and -5 stays -5.
  return code < 0 || MusicControl::IsDisplayMusic(code) ? code : int16_t(-1);
}
void SetSelectedMusicCode(int16_t code) { engine::preferences().setInt(selectedMusic, code); }
// The saved code without the display check; -1 if nothing was saved.
int16_t SelectedTutorialMusicCode() { return int16_t(engine::preferences().getInt(selectedMusic, -1)); }

Difficult SelectedDifficult() {
  if (IsMusicBattle()) return Difficult::HARD;  // its charts have none of their own
  auto forced = SelectedHiddenGame ? SelectedHiddenGame->ForceDifficult() : std::nullopt;
  // The player's saved choice counts only if neither a battle nor the hidden game decides. It
  // isn't overwritten, so it returns afterwards.
  return forced.value_or(Difficult(UserControl::Prefs::GetInt(selectedDifficult)));
}
void SetSelectedDifficult(Difficult difficult) { UserControl::Prefs::SetInt(selectedDifficult, int32_t(difficult)); }

// The result can be null, and callers here check it. The league is asked first, then a battle,
// then the saved or hidden song.
Music SelectedMusic() {
  if (IsVimbrelLeague()) return VimbrelLeagueControl::SelectedMusic();
  return IsMusicBattle() ? SelectedPVPMusic() : MusicControl::GetData(SelectedMusicCode());
}
// Differs from SelectedMusic in two ways: the league gives today's song of the week, and otherwise
// the saved code is used without hidden games or the display check.
Music SelectedTutorialMusic() {
  if (IsVimbrelLeague()) {
    auto week = VimbrelLeagueControl::LeagueMusics();
    return week ? week->TodayMusicData() : nullptr;
  }
  return IsMusicBattle() ? SelectedPVPMusic() : MusicControl::GetData(SelectedTutorialMusicCode());
}
Music SelectedPVPMusic() { return MusicControl::GetData(SelectedPVPMusicCode); }

bool IsMultiTempo() {
  auto music = SelectedMusic();
  return music && music->IsMultiTempo();
}
std::string IngameAnalyticsCategory() {
  auto music = SelectedMusic();
  return music && music->IsHidden() ? "HiddenPlay" : "Play";
}

// --- The play

bool IsADFreeGamePlay() { return state.isADFreeGamePlay; }
void SetADFreeGamePlay(bool isFree) { state.isADFreeGamePlay = isFree; }

// A bonus goes either to rhythm points or to the score. The values of the other kind become zero,
// so the two don't add up. They aren't restored here if a later call chooses differently.
void SetAnniversaryType() {
  if (ConfigControl::IsIntegerHasValue(GameConfig::RELEASE_BONUS_VALUE)) {
    AnniversaryType = ANNIVERSARY_BONUS_TYPE::RhythmPoint;
    ReleaseBonusValue = BirthdayBonusValue = 0;
  } else {
    AnniversaryType = ANNIVERSARY_BONUS_TYPE::Score;
    ReleaseBonusRhythmPoint = BirthdayBonusRhythmPoint = 0;
  }
}

void SetAnniversaryValue(const Music& music) {
  // The test for a song comes first because the last condition reads its code. Play mode, league
  // and difficulty must be set before this call, since the result stays until the next call or
  // Close.
  bool counts = music && PlayMode == PLAYMODE_TYPE::Game && !IsVimbrelLeague() &&
                !ChallengeMission::IsMision(music->Code(), SelectedDifficult());
  AnniversaryBonusValue = counts ? music->TimeAnniversaryBonusValue() : 0;
}

bool IsAlreadyOwnChapterReward(int16_t chapterCode) {
  // Rewards that haven't been set count as not owned.
  return OwnChapterRewards && OwnChapterRewards->contains(chapterCode);
}

// --- This device

float NoteScale() { return engine::preferences().getFloat(noteScale, 1); }
void SetNoteScale(float scale) { engine::preferences().setFloat(noteScale, scale); }

int64_t PlayTime() {
  auto text = engine::preferences().getText(playTime);
  // Nothing saved is normal and gives 0 without a warning; text that doesn't parse gives 0 with
  // one.
  if (text.empty()) return 0;
  auto time = StringExtension::TryParse<int64_t>(text);
  if (!time) DebugX::LogWarning("{0}: \"{1}\" is no time", playTime, text);
  return time.value_or(0);
}
void SetPlayTime(int64_t time) { engine::preferences().setText(playTime, std::to_string(time)); }

// Only the exact text "True" counts as on.
bool IsBluetooth() { return engine::preferences().getText(bluetooth, "False") == "True"; }
void SetIsBluetooth(bool isOn) {
  engine::preferences().setText(bluetooth, isOn ? "True" : "False");
  // Sent after saving, so that a listener asking IsBluetooth gets the new value.
  BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::UpdateBluetooth);
}
float BluetoothEarphonesDelayTime() { return engine::preferences().getFloat(bluetoothDelay); }
void SetBluetoothEarphonesDelayTime(float seconds) {
  // A negative delay is saved as 0: -0.2 becomes 0, and 0.3 stays.
  engine::preferences().setFloat(bluetoothDelay, std::max(seconds, 0.f));
}

}  // namespace GameControl
