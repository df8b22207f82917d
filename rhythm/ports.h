#pragma once
#include "foundation/plain_port.h"
#include "foundation/types.h"
#include "rhythm/note.h"

// What the play asks of later folders, which fill it in when the program starts. Unset, each does nothing or gives the
// answer that stands in ports.cpp: a plain play without player, league or battle.
namespace RhythmPorts {

// --- What is played.
enum class PLAYMODE_TYPE : int32_t { Game, AutoSync, HiddenGame, Tutorial, MusicBattle };
inline PlainPort<PLAYMODE_TYPE()> PlayMode;
inline PlainPort<bool()> IsVimbrelLeague;
inline PlainPort<int32_t()> VimbrelLeagueDay;  // 1 to 7: the day of the week's song that is played
inline PlainPort<bool()> HasHiddenGame;        // one is selected
inline PlainPort<bool()> IsMultiTempo;         // the selected song has several tempos

// --- Rehearsals: life that runs out ends nothing, and is remembered as progress.
inline PlainPort<bool()> RehearsalModeState;
inline PlainPort<int32_t()> SelectedRehearsalHUD;  // 0: the judgements are counted on the screen
inline PlainPort<void(float)> SetRehearsalProgress;
inline bool IsRehearsalCounted() { return RehearsalModeState() && SelectedRehearsalHUD() == 0; }

// --- The player and the device.
inline PlainPort<int32_t()> Headphone;       // a retry costs one
inline PlainPort<void()> RechargeHeadphone;  // those that are due
inline PlainPort<int32_t()> NoteSync;        // the player's choice in the settings
inline PlainPort<float()> Calibration;       // seconds
inline PlainPort<void(float)> SetCalibration;
inline PlainPort<bool()> IsBluetooth;                   // the song starts earlier for slow earphones,
inline PlainPort<float()> BluetoothEarphonesDelayTime;  // by so many seconds

inline PlainPort<void()> InGameTutorialDone;  // the first lesson is over, or was skipped

// --- The music battle.
inline bool IsMusicBattle() { return PlayMode() == PLAYMODE_TYPE::MusicBattle; }

struct NoteReport {
  int32_t no, cardIndex, score;
  float posX, posY, distance;
  Note::JUDGEMENT status;
  int32_t touchID;
  int64_t time;  // of the server, milliseconds
};
inline PlainPort<void()> BattleInit;
inline PlainPort<void(double seconds)> BattleOnSyncStart;  // until the battle begins
inline PlainPort<double()> BattleStartSyncSeconds;         // 0: no such time
inline PlainPort<bool()> BattleOnShowSyncScreenEnd;
inline PlainPort<void()> BattleOnGameEnd;  // the notes are over
inline PlainPort<void(bool)> BattleSetNotePlayEnd;
inline PlainPort<bool()> BattleIsFinish;
inline PlainPort<void()> BattleRefreshWinnerBG;
inline PlainPort<void()> BattleOnPlayerShieldUse;
inline PlainPort<void(const NoteReport&)> BattleSetNoteInfo;
inline PlainPort<void(Note::JUDGEMENT)> BattleSetJudgementNote;  // fills the gauge of the items
inline PlainPort<void()> BattleOnUseItem;                        // a touched item note
inline PlainPort<void()> BattleDoItemUpgrade;                    // one that has passed
inline PlainPort<int32_t()> BattleItemSpeedLevel, BattleItemFadeLevel;
inline PlainPort<void(int32_t code)> BattlePlaySoundFx;
inline PlainPort<float(int32_t code, float byDefault)> BattleCommonFloat;

}  // namespace RhythmPorts
