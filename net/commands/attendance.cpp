#include "net/commands/attendance.h"

namespace {
constexpr const char* group = "Attendance";
}

Handle Attendance::checkAttendance(Reply<std::vector<RecentProvide>> callback) {
  return send(group, "checkAttendance", user(), callback);
}

Handle Attendance::checkEventAttendanceInfo(Reply<> callback, std::vector<int16_t> attendanceGroup) {
  return send(group, "checkEventAttendanceInfo", user(attendanceGroup), callback);
}

Handle Attendance::newAndComebackAttendance(Reply<std::vector<RecentProvide>> callback, int32_t attendanceType,
                                            std::optional<int32_t> attendanceGroup, int32_t index) {
  return send(group, "newAndComebackAttendance", user(attendanceType, attendanceGroup, index), callback);
}

Handle Attendance::playtimeAttendance(Reply<std::vector<RecentProvide>> callback, int16_t playtimeAttendanceCode,
                                      int16_t rewardNumber) {
  return send(group, "playtimeAttendance", user(playtimeAttendanceCode, rewardNumber), callback);
}
