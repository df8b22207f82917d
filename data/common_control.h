#pragma once
#include "data/records/core.h"

// Prices and bonuses of the Vimbrel league. A price has one value for each change or play of a day; its "_NUMBER" says
// how many of them there are.
enum class CommonCodes : int16_t {
  STARLEAGUE_MUSIC_CHANGE_COST,
  STARLEAGUE_MUSIC_CHANGE_COST_NUMBER,
  STARLEAGUE_PLAY_FREE_COUNT,
  STARLEAGUE_PLAY_FEE_COST,
  STARLEAGUE_PLAY_FEE_TYPE,
  STARLEAGUE_PLAY_FEE_COST_NUMBER,
  STARLEAGUE_QUARVCOIN_NUMBER,
  STARLEAGUE_QUARVCOIN_GET_JUDGE,
  STARLEAGUE_ADD_SCORE_DAY1,  // percent
  STARLEAGUE_ADD_SCORE_DAY2,
  STARLEAGUE_ADD_SCORE_DAY3,
  STARLEAGUE_ADD_SCORE_DAY4,
  STARLEAGUE_ADD_SCORE_DAY5,
  STARLEAGUE_ADD_SCORE_DAY6,
  STARLEAGUE_ADD_SCORE_DAY7,
  STARLEAGUE_HEADPHONE_USE,
  STARLEAGUE_PAST_PLAY_FEE_COST,
  STARLEAGUE_PAST_PLAY_FEE_TYPE,
  STARLEAGUE_PAST_PLAY_FEE_COST_NUMBER,
};

class CommonControl {
 public:
  static void Open();
  static void Close();
  static bool IsOpened();

  static Shared<const CommonData> Find(CommonCodes);         // null when there is none, or nothing is open
  static int32_t GetValue(CommonCodes, int32_t index);       // 0 when there is none; index: 0 to 4
  static std::string GetString(CommonCodes, int32_t index);  // ... the empty text
};
