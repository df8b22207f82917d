#pragma once
#include "app/ports/port.h"
#include "content/types.h"

// Events, attendance, missions and the season pass.
namespace Ports {

// --- The time that somebody has played, in seconds: what is stored, and what has come since then.
inline Port<int32_t()> PlaytimeAttendanceControl_CumulTimePref{"PlaytimeAttendanceControl_CumulTimePref"};
inline Port<int32_t()> PlaytimeAttendanceControl_CumulativeSec{"PlaytimeAttendanceControl_CumulativeSec"};
// Stores the new sum, and counts from 0 again.
inline Port<void(int32_t sum)> PlaytimeAttendanceControl_SetupPlayTimePrefabs{
    "PlaytimeAttendanceControl_SetupPlayTimePrefabs"};

// --- Attendance.
inline Port<void(bool forceUpdate, std::function<void()> closed)> AttendanceAssist_Open{"AttendanceAssist_Open"};
// By the code of a sheet; calls back after the last popup, and never when there is no such sheet.
inline Port<void(int16_t code, std::function<void()> closed)> AttendanceManagementControl_Open{
    "AttendanceManagementControl_Open"};

// --- Missions and events.
enum class MissionTab : int32_t { Event = 2, SpecialEvent };
inline Port<void(MissionTab, std::function<void()> completed)> MissionAssist_Open{"MissionAssist_Open"};
inline Port<bool()> CollectEventControl_IsEvent{"CollectEventControl_IsEvent"};
inline Port<void(Action completed, std::function<void()> closed)> CollectEventAssist_Open{"CollectEventAssist_Open"};

struct EventMission {
  int16_t eventCode = 0;
  Shared<DownloadPath> EventHeadPath, EventTailPath;
};
inline Port<std::optional<EventMission>(int16_t code)> EventManagementControl_FindMission{
    "EventManagementControl_FindMission"};
inline Port<void(int16_t code, int16_t group, Action completed, std::function<void(bool isOk)> closed)>
    EventMissionAssist_Open{"EventMissionAssist_Open"};

struct EventSelectCard {
  std::string Name;
  Shared<DownloadPath> productImage;
};
inline Port<EventSelectCard(int32_t code)> EventSelectCardControl_Find{"EventSelectCardControl_Find"};

// --- The season pass.
enum class StarPassView : int32_t { TIER_REWARD_VIEW, MISSION_VIEW, BUY_PREMIUM_PASS };
inline Port<bool(int32_t pass)> StarPassControl_StarPassPremiumState{"StarPassControl_StarPassPremiumState"};
inline Port<void(StarPassView, int32_t pass, std::function<void(bool wasShown)> closed)> StarPassAssist_Open{
    "StarPassAssist_Open"};

}  // namespace Ports
