#pragma once
#include "stage/game_control.h"

// What a play can be about besides its score.
namespace GameControl {

// A song at one difficulty, with a score to reach within a few tries. The server sets it.
struct ChallengeMission {
  static constexpr int32_t TRYCOUNT_MAX = 3;
  static inline int16_t MusicCode = -1, MusicDifficult = -1;
  static inline int32_t TargetScore = -1;
  static inline int32_t TryCount = -1;    // what is left
  static inline int32_t BeforeCount = 0;  // ... and was before the last play

  static void Set(const std::optional<Challenge>&);        // at the sign-in
  static void SetResult(const std::optional<Challenge>&);  // after a play
  static void Clear();

  static bool IsMision(int16_t musicCode, Difficult);  // that play would be a try
  static bool IsMision();                              // there is one

  // A play that was lost or left: the server hears of completed ones only.
  static void CheckMissionNotServer();
  static void CheckMissionStateClear();  // after the last try
  // `done`: the server has agreed. `failed`: it hasn't, for this reason, and the challenge stays.
  static void GiveUp(std::function<void()> done, std::function<void(int32_t result)> failed = {});
};

// At each difficulty the first locked song can be played, to unlock it.
struct UnlockMission {
  static void Update();                    // before songs are chosen
  static int16_t GetMusicCode(Difficult);  // -1: nothing is locked
  static bool IsMision(const Music&, Difficult);
};

// The score that a play is for; unlockGoal when it is to unlock the song, noGoal when it is for nothing.
inline constexpr int32_t unlockGoal = -2, noGoal = -1;
int32_t GetGoalsValue(const Music&, Difficult);

}  // namespace GameControl
