#pragma once
#include "net/commands/command.h"
#include "net/records.h"

// Rewards for coming back every day, in a month, an event, or by the time played.
class Attendance : public ICommand {
 public:
  template <class Info = AttendanceInfo>
  static Handle getAttendanceInfo(LateReply<std::optional<Info>> callback) {
    return send("Attendance", "getAttendanceInfo", user(), callback);
  }
  static Handle checkAttendance(Reply<std::vector<RecentProvide>> callback);

  // New and returning players, and events. `attendanceGroup`: the events' codes.
  template <class Info = NewAndComebackStatus>
  static Handle getNewAndComebackAttendanceInfo(LateReply<std::vector<Info>> callback, int32_t attendanceType,
                                                std::vector<int16_t> attendanceGroup) {
    return send("Attendance", "getNewAndComebackAttendanceInfo", user(attendanceType, attendanceGroup), callback);
  }
  static Handle checkEventAttendanceInfo(Reply<> callback, std::vector<int16_t> attendanceGroup);
  template <class Info = NewAndComebackStatus>
  static Handle getEventAttendanceInfo(LateReply<std::optional<Info>> callback, int32_t attendanceType,
                                       std::optional<int32_t> attendanceGroup) {
    return send("Attendance", "getEventAttendanceInfo", user(attendanceType, attendanceGroup), callback);
  }
  static Handle newAndComebackAttendance(Reply<std::vector<RecentProvide>> callback, int32_t attendanceType,
                                         std::optional<int32_t> attendanceGroup, int32_t index);
  template <class Info = ComebackStatus>
  static Handle comebackAttendanceGetAndTake(LateReply<std::optional<Info>, std::vector<RecentProvide>> callback) {
    return request("Attendance", "comebackAttendanceGetAndTake", user(), [callback](const Handle& reply) {
      callback(reply, read<std::optional<Info>>(reply, "status"), read<std::vector<RecentProvide>>(reply, "take"));
    });
  }

  template <class Info = PlaytimeAttendance>
  static Handle getPlayTimeAttendanceInfo(LateReply<std::optional<Info>> callback, int16_t playtimeAttendanceCode) {
    return send("Attendance", "getPlayTimeAttendanceInfo", user(playtimeAttendanceCode), callback);
  }
  static Handle playtimeAttendance(Reply<std::vector<RecentProvide>> callback, int16_t playtimeAttendanceCode,
                                   int16_t rewardNumber);
};
