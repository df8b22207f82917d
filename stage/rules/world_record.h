#pragma once
#include "foundation/types.h"

// A play that may have set the world record of its song.
struct WorldRecordAttempt {
  int32_t score = 0;
  std::optional<int32_t> holderScore;  // none: nobody holds the record
  int16_t season = -1;                 // that runs now; -1: none
  int16_t recordSeason = -1;           // of the player's record of the song; -1: there is none
  DateTime now, freeFrom;              // before `freeFrom` a score counts only when it qualifies
  int32_t qualifyingScore = 0;
};

bool IsNewWorldRecord(const WorldRecordAttempt&);

// As the configuration has it: "2024-01-31 18:00:00", "2024. 1. 31. 오후 6:00", without a time midnight. What is no
// date is long past.
DateTime DateOrLongPast(std::string_view text);
