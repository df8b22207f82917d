#pragma once
#include "engine/std.h"

// What the game itself has to tell: missions that are done or have opened. Banners show them, three at a time. Until
// the first sign-in these do nothing.
class LocalNoticeControl {
 public:
  enum class TitleType : int32_t {
    NONE = -1,
    DayMission,
    WeeklyMission,
    EventMission,
    DayStarPassMission,
    WeeklyStarPassMission,
    NewbiEventMission,
    CombackEventMission,
    MusicContentMission,
    NewbiEventMissionOpen = 105,
    CombackEventMissionOpen
  };
  struct Notcie {
    std::string title, content;
  };

  static void Open();  // afresh, at each sign-in
  static void Close();

  static void AddLocalNotice(TitleType, std::string content);  // lost while the player has banners switched off
  static bool IsLocalNotice();                                 // some wait
  static std::vector<Notcie> TakeNotices(size_t most);         // the oldest first
};
