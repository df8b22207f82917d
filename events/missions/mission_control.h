#pragma once
#include "events/missions/mission_data_control.h"
#include "events/missions/mission_types.h"
#include "foundation/types.h"
#include "net/records.h"

// The player's missions of the day and the week. Open while somebody is signed in.
class MissionControl {
 public:
  enum EVENT_TYPE : int32_t { Daily, Weekly, Event, SpecialEvent, Max };  // a list holds the records of that category

  struct Data {
    MissionInfo info;
    Shared<MissionDataControl::Data> assetData;
    MissionDetailControl::Values own;  // what the server chose for this player; else the table's conditions hold

    MissionType Type() const { return assetData->detailData->Type(); }
    int32_t Condition(std::string_view name) const;  // 0: it has none of that name
  };
  using List = std::vector<Shared<Data>>;

  static void Open();
  static void Close();

  // --- Asking the server.
  static void GetMissionList(std::function<void(int32_t result)>);  // 1000 or -1000
  static bool IsListDue();  // the day is over, and nobody asks just now or was refused a moment ago
  using Claimed = std::function<void(int32_t result, const std::vector<RecentProvide>&)>;
  static void GetMissionReward(int64_t progressId, Claimed);  // of any kind but the season pass's

  // --- What is known.
  static const List* GetDisplayList(EVENT_TYPE);  // null until the first list has come
  static Shared<Data> Find(int32_t progressId);   // null: the list has changed
  static DateTime GetEndTime(EVENT_TYPE);
  static bool IsNew();                                       // a reward waits
  static bool IsCompleted(EVENT_TYPE, MISSION_RESULT_TPYE);  // one is so, apart from those for completing all others
  static void Sort();                                        // those whose reward was taken stand last
  static void SetTime();

  static inline bool IsNewMark = false;  // for the lobby

  // --- What the server tells meanwhile. The latter gives the mission's name when its reward waits, else nothing.
  static void ChangeMissionInfo(const MissionInfo&);
  static std::string GetTitleAndRefreshMissionInfo(const MissionInfo&);
};
