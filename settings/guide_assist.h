#pragma once
#include "engine/std.h"

// The guide, opened at one of its topics.
class GuideAssist {
 public:
  enum class GuideType : int32_t {
    GamePlay,
    WeeklyLeague,
    Inventory,
    Grade,
    LevelUp,
    GradeUp,
    MyInfo,
    Mission,
    BackgroundStore,
    LiveTheme,
    CardBook,
    MyRecord,
    WorldRecord,
    GeneralSetting,
    SoundSetting,
    VisualSetting,
    SelectTheme,
    MusicBattle,
    VimbrelLeague = 21
  };
  static void Open(GuideType, std::function<void(bool isOk)> closed);  // isOk: it leads the player elsewhere
};
