#pragma once
#include "foundation/types.h"

// Daily and weekly missions.
class MissionControl {
 public:
  static void GetMissionList(std::function<void(int32_t result)>);  // asks for them anew
  static DateTime GetDailyEndTime();                                // DateLast: there are none
};

// Their popup.
class MissionAssist {
 public:
  static void Open(std::function<void()> closed);
  static bool IsNewMark();  // a reward waits
};

// Missions of events.
class EventMissionControl {
 public:
  struct Special {  // the one that the lobby points at during a special event
    std::string Title, Desc, Uri;
    int16_t EventCode = 0, GroupCode = 0;
    int16_t status = 0;  // 0: open, 1: its reward waits
  };
  static Shared<Special> GetSpecialEvent(int16_t eventCode);  // null: it has none
  static bool IsNew(int16_t eventCode);                       // a mission of that event has something new
  static bool IsAllCompleteRefresh();                         // nothing is left to be asked for
  static bool IsChanged();                                    // a play has changed some

  static void GetEventMissionList(std::function<void(int32_t result)>);  // asks for them anew
};
