#pragma once
#include "events/missions/event_mission_data_control.h"
#include "events/missions/mission_types.h"
#include "net/records.h"

// The player's missions of events. Those of special events, for new and for returning players, open one after the
// other. Open while somebody is signed in.
class EventMissionControl {
 public:
  struct Data {
    MissionInfo info;
    Shared<EventMissionDataControl::Data> assetData;
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();

  static void GetEventMissionList(std::function<void(int32_t result)>);  // 1000 or -1000

  // --- Of one event, by group and index. Without missions they give nothing.
  static const List& GetDisplayList(int16_t eventCode);
  static Shared<Data> Find(int32_t progressId);
  static bool IsNew(MISSION_CATEGORY_TYPE, int16_t eventCode, int16_t groupCode);  // a reward waits; group 0: in any
  static Shared<Data> GetSpecialEvent(int16_t eventCode);                          // the mission that comes next
  static std::vector<int32_t> GetMissionGroupProgress(int16_t eventCode);          // the groups in which one is open
  static bool MissionAllClear(int16_t eventCode);                                  // also when there are none
  static void Sort();

  // --- What the server tells meanwhile. The latter gives the text of a notice, or none.
  static void ChangeMissionInfo(const MissionInfo&);
  static std::string GetTitleAndRefreshMissionInfo(const MissionInfo&);
  static bool IsRefresh();                          // it spoke of an unknown one: the lists are old
  static inline bool IsAllCompleteRefresh = false;  // special events have to be looked at anew, whether they are done
};
