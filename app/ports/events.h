#pragma once
#include "app/ports/port.h"

// Attendance by the time that somebody plays, in seconds.
namespace Ports {

inline Port<int32_t()> PlaytimeAttendanceControl_CumulTimePref{"PlaytimeAttendanceControl_CumulTimePref"};  // stored
inline Port<int32_t()> PlaytimeAttendanceControl_CumulativeSec{
    "PlaytimeAttendanceControl_CumulativeSec"};  // since then
// Stores the new sum, and counts from 0 again.
inline Port<void(int32_t sum)> PlaytimeAttendanceControl_SetupPlayTimePrefabs{
    "PlaytimeAttendanceControl_SetupPlayTimePrefabs"};

inline Port<void(bool forceUpdate, std::function<void()> closed)> AttendanceAssist_Open{"AttendanceAssist_Open"};

}  // namespace Ports
