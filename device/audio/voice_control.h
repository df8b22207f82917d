#pragma once
#include "engine/engine.h"
#include "foundation/signal.h"

// When an artist speaks.
enum class VoiceType : int32_t {
  Lobby_Ready = 1000,        // the lobby's play button
  SelectMusic_Start = 1100,  // a song was chosen
  InGame_Ready = 1200,       // a play begins
  InGame_Rave_Miss = 1300,   // the fever is lost
  InGame_Rave_Entry = 1400,  // ... or at its highest
  Result_Clear = 1500,
  Game_Over = 1600,
  Game_Exit = 1700,     // "Do you want to leave?"
  Card_Upgrade = 1800,  // a card reached its highest level
  Store_Open = 1900,
  Challenge_Success = 2000,
  Challenge_Fail = 2100,
  Challenge_Game_Over = 2200,
  Game_Retry = 2300,
  Challenge_Retry = 2400,
  Attendance = 2500,
  Card_PowerUp = 2600,  // a card became stronger
  TierUp = 2700,        // promoted in a league
  WeeklyMissionClear = 2800,
  InSelectMusicScene = 2900,  // songs are being browsed
  voiceLobbyTouch = 3000,     // the artist in the lobby was touched
};

// The lines that the artist speaks whose pack the player has equipped. The music is low meanwhile and rises again.
//   if (VoiceControl::IsVoiceUse(type)) VoiceControl::PlayVoice(type);
//   else SoundFx::Play(...);
class VoiceControl {
 public:
  static bool IsVoiceUse(VoiceType);  // there is a line for this
  // It breaks off with the signal, and when the next one begins. `isSelect`: of pack 0 in place of the equipped one.
  static void PlayVoice(VoiceType, Shared<CancellableSignal> signal = nullptr, bool isSelect = false);

  static inline bool isVoicePlaying = false;
  static inline int32_t CurrentPlaySoundID = -1;  // of the last line
  static inline int32_t generation = 0;           // one more with each line

  // Lowers the music step by step, each frame, while that line sounds. PlayVoice lowers it at once.
  static Task FadeOutAudio(float speed, int32_t gen);

  static void Open();
  static void Close();
  static inline bool IsOpened = false;

  static void StopSoundFx();                    // of the title screen
  static inline int32_t TitlePlaySoundID = -1;  // -1: none speaks there
};
