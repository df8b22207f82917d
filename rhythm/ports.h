#pragma once
#include "foundation/types.h"
#include "rhythm/note.h"

// What the play asks of later folders, which fill it in when the program starts. Unset, each does nothing or gives the
// answer that stands here: a plain play without player, league or battle.
namespace RhythmPorts {

// --- What is played.
enum class PLAYMODE_TYPE : int32_t { Game, AutoSync, HiddenGame, Tutorial, MusicBattle };
inline Delegate<PLAYMODE_TYPE()> PlayMode;
inline Delegate<bool()> IsVimbrelLeague;
inline Delegate<int32_t()> VimbrelLeagueDay = [] { return 1; };  // 1 to 7: the day of the week's song that is played
inline Delegate<bool()> HasHiddenGame;                           // one is selected
inline Delegate<bool()> IsMultiTempo;                            // the selected song has several tempos

// --- Rehearsals: life that runs out ends nothing, and is remembered as progress.
inline Delegate<bool()> RehearsalModeState;
inline Delegate<int32_t()> SelectedRehearsalHUD;  // 0: the judgements are counted on the screen
inline Delegate<void(float)> SetRehearsalProgress;
inline bool IsRehearsalCounted() { return RehearsalModeState() && SelectedRehearsalHUD() == 0; }

// --- The player and the device.
inline Delegate<int32_t()> Headphone;  // a retry costs one
inline Action RechargeHeadphone;       // those that are due
inline Delegate<int32_t()> NoteSync;   // the player's choice in the settings
inline Delegate<float()> Calibration;  // seconds
inline Delegate<void(float)> SetCalibration;
inline Delegate<bool()> IsBluetooth;                   // the song starts earlier for slow earphones,
inline Delegate<float()> BluetoothEarphonesDelayTime;  // by so many seconds

inline Action InGameTutorialDone;  // the first lesson is over, or was skipped

// --- The music battle.
inline bool IsMusicBattle() { return PlayMode() == PLAYMODE_TYPE::MusicBattle; }

struct NoteReport {
  int32_t no, cardIndex, score;
  float posX, posY, distance;
  Note::JUDGEMENT status;
  int32_t touchID;
  int64_t time;  // of the server, milliseconds
};
inline Action BattleInit;
inline Delegate<void(double seconds)> BattleOnSyncStart;  // until the battle begins
inline Delegate<double()> BattleStartSyncSeconds;         // 0: no such time
inline Delegate<bool()> BattleOnShowSyncScreenEnd = [] { return true; };
inline Action BattleOnGameEnd;  // the notes are over
inline Delegate<void(bool)> BattleSetNotePlayEnd;
inline Delegate<bool()> BattleIsFinish = [] { return true; };
inline Action BattleRefreshWinnerBG;
inline Action BattleOnPlayerShieldUse;
inline Delegate<void(const NoteReport&)> BattleSetNoteInfo;
inline Delegate<void(Note::JUDGEMENT)> BattleSetJudgementNote;  // fills the gauge of the items
inline Action BattleOnUseItem;                                  // a touched item note
inline Action BattleDoItemUpgrade;                              // one that has passed
inline Delegate<int32_t()> BattleItemSpeedLevel, BattleItemFadeLevel;
inline Delegate<void(int32_t code)> BattlePlaySoundFx;
inline Delegate<float(int32_t code, float byDefault)> BattleCommonFloat = [](int32_t, float byDefault) {
  return byDefault;
};

}  // namespace RhythmPorts
