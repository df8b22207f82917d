#pragma once
#include "content/types.h"
#include "data/records/battle.h"

enum class MusicBattleCommonCodes : int16_t {
  INVAILD = -1,
  ITEM_SPEED_UP_TIME = 100,  // seconds at level 1 and 2, as the next four
  ITEM_SPEED_DOWN_TIME,
  ITEM_FADE_OUT_TIME,
  ITEM_BOMB_TIME,
  ITEM_SHIELD_TIME,
  ITEM_SPEED_RANGE_DOWN_LV1 = 150,  // these four for the play
  ITEM_SPEED_RANGE_DOWN_LV2,
  ITEM_SPEED_RANGE_UP_LV1,
  ITEM_SPEED_RANGE_UP_LV2,
  ITEM_SKILL_GAUGE_MAX_VALUE = 200,  // points that an item costs
  ITEM_SKILL_GAUGE_JUDGE_VALUE,      // of super perfect, perfect, good
  ITEM_SHIELD_EQUIP_COUNT,
  RP_BONUS_PERCENT_PER_ONE_PLAY,
  MATCHING_MAX_WAIT_TIME,  // seconds that fill the gauge
  NOTE_FINISH_DELAY,       // seconds
  SPEED_UP_1,              // voices of items that are sent, in Korean, up to SHIELD_1
  SPEED_DOWN_1,
  FADE_OUT_1,
  BOMB_1,
  SHIELD_1,
  SPEED_UP_2,  // of those that come in
  SPEED_DOWN_2,
  FADE_OUT_2,
  BOMB_2,
  SHIELD_2,
  SHIELD_3,
  GAME_OVER,
  WIN,
  LOSE,
  DRAW,
  SPEED_UP_1_EN,  // the same in the same order, for all other languages
  DRAW_EN = 235,
  FX_SPEED_UP = 237,  // when an item takes effect
  FX_SPEED_DOWN,
  FX_FADE_OUT,
  FX_SHIELD,
  FX_ITEM_LV_UP,
  FX_ITEM_LV_UP_EN,
  FX_BOMB,
  FX_BOMB_TOUCH,
  INGAME_SYNC_COUNT_SOUND,
  SOUND_VOLUME = 247,
  MATCHING_COOLTIME,      // seconds before another search
  WAITLINE_REFRESH_TIME,  // seconds between two looks at the waiting line
  JUDGMENT_SPERFECT_VALUE,
  JUDGMENT_PERFECT_VALUE,
  JUDGMENT_GOOD_VALUE,
  JUDGMENT_MISS_VALUE,
  JUDGMENT_WIN_SOUND = 255,
};

// Values and sounds of the live battle, by their code. Open with the master tables; a missing row is 0, or no sound.
class MusicBattleCommonControl {
 public:
  using Codes = MusicBattleCommonCodes;

  static void Open();
  static void Close();
  static bool IsOpened();
  static Shared<MusicBattleCommonData> Find(Codes);
  static int32_t GetValue(Codes, size_t index);  // 0 to 4
  static float GetFloat(Codes, float defaultValue);
  static std::string GetString(Codes);
  static Shared<DownloadPath> GetURL(Codes);  // null: there is no such sound
};
