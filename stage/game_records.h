#pragma once
#include "stage/game_control.h"
#include "stage/rules/clears.h"
#include "stage/rules/stars.h"

// What the player has reached in the songs. Open from the stage status of the sign-in on.
namespace GameControl {

Shared<Record> GetRecord(int16_t musicCode);  // null: never cleared. Throws InvalidOperation while nobody is signed in

// --- Stars.
int32_t GetMusicStarCount(int16_t musicCode, Difficult);
int32_t GetAllSuperPerfectStarCount(const std::vector<Music>&, Difficult);  // songs without another judgement
using GetStarCallback = std::function<int16_t(const Shared<Record>&)>;      // such as &GetRecordStarCount
int16_t ExtractStarCount(const std::vector<Music>&, const GetStarCallback&);
int16_t ExtractStarCount(const std::vector<int16_t>& musicCodes, const GetStarCallback&);
inline int32_t StarCountAll_ = 0;  // of all songs, when they were counted last
void CalcStarCountAll();

// --- Clears. A song that isn't locked from the start counts as cleared; so does one whose linked song does.
bool IsCleared(const Music&, Difficult);
bool IsCleared(const Music&);  // really, at any difficulty
bool IsLocked(const Music&, Difficult);
bool IsCanPlay(const Music&, Difficult);  // also to unlock it
bool IsPriorCleared(const Music&);        // so the song may be unlocked
bool IsAllSuperPerfectCleared(const Music&, Difficult);
bool IsUnlock(const Music&);  // it was bought
void SetForceUnlock_Client(int16_t musicCode);

// --- High scores begin anew each month.
bool IsSameMonth();  // the records are those of this month
void RecordScoreAllReset();
void RecordScoreReset(int16_t musicCode);

}  // namespace GameControl
