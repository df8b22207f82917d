#pragma once
#include "music/music_control.h"
#include "rhythm/ports.h"
#include "stage/hidden_game_control.h"
#include "wallet/preference.h"

// What is played next, how, and what this device remembers of it. The rest of this namespace has headers of its own:
//   game_stage.h    start and end of a play with the server
//   game_results.h  how the last play went
//   game_records.h  stars and clears
//   missions.h      the challenge, and the songs to unlock
// Main thread.
namespace GameControl {

void Open();  // with the master tables
void Close();
bool IsOpened();

// --- The kind of play.
using PLAYMODE_TYPE = RhythmPorts::PLAYMODE_TYPE;
enum class LEAGUE_TYPE : int32_t { Weekly, Vimbrel, Arena };
inline PLAYMODE_TYPE PlayMode = PLAYMODE_TYPE::Game;
inline LEAGUE_TYPE LeagueMode = LEAGUE_TYPE::Weekly;

bool IsVimbrelLeague();  // neither calibrations nor lessons nor battles count for a league
bool IsArenaLeague();
inline bool IsMusicBattle() { return PlayMode == PLAYMODE_TYPE::MusicBattle; }

// --- The song. A hidden game goes before what is selected.
using Music = Shared<MusicControl::Data>;  // null: none
inline Shared<HiddenGameControl::Data> SelectedHiddenGame;
int16_t SelectedMusicCode();  // -1 when it isn't displayed any more
void SetSelectedMusicCode(int16_t);
Difficult SelectedDifficult();
void SetSelectedDifficult(Difficult);
Music SelectedMusic();  // also that of a league or battle
bool IsMultiTempo();
std::string IngameAnalyticsCategory();

int16_t SelectedTutorialMusicCode();  // as it is stored
Music SelectedTutorialMusic();

inline int16_t SelectedPVPMusicCode = -1;  // of the music battle
Music SelectedPVPMusic();

// --- The play.
inline DateTime CurrentGameStartTime = DateNone;  // by the server's clock; DateNone: unknown
inline DateTime MyRecordListingTime = DateNone;   // the month whose records it counts for
inline bool IsMonthlyAchievement = false;
inline float RehearsalProgress = 1;  // how far a rehearsal came before its life ran out
inline int64_t TransactionID = 0;    // of the last completion, to claim its rewards again

bool IsADFreeGamePlay();  // an advertisement was watched instead of spending a headphone
void SetADFreeGamePlay(bool isFree);

// --- Bonuses while an artist's birthday or a song's release is celebrated: on the score or on the rhythm points.
enum class ANNIVERSARY_BONUS_TYPE : int32_t { Score, RhythmPoint };
inline ANNIVERSARY_BONUS_TYPE AnniversaryType{};
inline double AnniversaryBonusValue = 0;  // percent of the play's score
void SetAnniversaryType();                // as the configuration says
void SetAnniversaryValue(const Music&);   // for the play that begins

// --- What a link into the game asks the selection of songs for.
enum class URI_MUSIC_TYPE : int32_t { None, Music, Group };
inline URI_MUSIC_TYPE UriMusicType{};
inline int32_t UriCode = 0;

// --- Rehearsals, as the player wants them.
inline constexpr PlayerPreference<Rehearsal> SelectedRehearsal{"flgjtjf_ahem"};
inline constexpr PlayerPreference<RehearsalDeck> SelectedRehearsalDeck{"rlgjtjf_epr"};
inline constexpr PlayerPreference<int32_t> SelectedRehearsalRelease{"flgjtjf_flfflwm"};
inline constexpr PlayerPreference<int32_t> SelectedRehearsalBirthday{"flgjtjf_toddlf"};
inline constexpr PlayerPreference<int32_t> SelectedRehearsalSE{"flgjtjf_tkdnsem"};
inline constexpr PlayerPreference<int32_t> SelectedRehearsalHUD{"flgjtjf_gusghkd"};
inline bool RehearsalModeState() { return SelectedRehearsal() == Rehearsal::REHEARSAL; }

// --- The player's lobby.
inline constexpr PlayerPreference<int32_t> MyLobbyTypeState{"akdlfhqlrhwjd"};
inline constexpr PlayerPreference<int32_t> MyLobbyLiveThemeState{"fkdlqmxpakwjrdyd"};
inline constexpr PlayerPreference<int32_t> MyLobbyEmblemState{"akdlfhqldpaqmffja", 1};
inline int32_t MyLobbyViewType = 0;
inline bool MyLobbyNewMark = false;

// --- Chapters whose reward the player has; none: nobody knows yet.
inline std::optional<std::set<int16_t>> OwnChapterRewards;
bool IsAlreadyOwnChapterReward(int16_t chapterCode);

// --- This device.
inline constexpr float NoteScaleConst[] = {1, 0.9f, 0.8f};  // by NoteScaleIndex
inline constexpr DeviceNumber NoteScaleIndex{"setting_note_scale_index"};
float NoteScale();
void SetNoteScale(float);
inline constexpr DeviceNumber PlayCount{"Once_PlayCount"};
int64_t PlayTime();
void SetPlayTime(int64_t);
bool IsBluetooth();  // slow earphones: the song starts earlier
void SetIsBluetooth(bool);
float BluetoothEarphonesDelayTime();  // by so many seconds
void SetBluetoothEarphonesDelayTime(float);

// --- Settings, from the downloaded configuration.
inline int32_t RPBonusRevision = 9000, RPBonus = 275;  // rhythm points after a play
inline int32_t RPBonusEasy = 30, RPBonusNormal = 75, RPBonusHard = 150;
inline int16_t ReleaseBonusDays = 3, BirthdayBonusDays = 3;  // before and after the day
inline float ReleaseBonusValue = 0, BirthdayBonusValue = 0;  // percent of the score
inline int32_t ReleaseBonusRhythmPoint = 0, BirthdayBonusRhythmPoint = 0;
inline bool GoogleLoginValue = true, FacebookLoginValue = true, AppleLoginValue = true;  // the title offers them

}  // namespace GameControl
