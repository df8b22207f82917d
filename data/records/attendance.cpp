/*
 * Binds the JSON of attendance rewards, and of what a player has already taken, to their structs.
 * The reward tables pass IAsset to jsonFields, which brings their code; the player's states have
 * no such base and list all they hold. A name with {} covers an array member, with one JSON field
 * for each element. Marks such as IconCode, TextCode and CodeOf tell what a number refers to.
 */
#include "data/records/attendance.h"

#include "data/marks.h"

// The four names with {} stand for eight fields each, from the array sizes in the header. birthday
// is an icon code here, not a date, while birthdayName holds codes of ArtistData, which may be
// several.
const JsonFields& AttendanceData::Fields() {
  static const JsonFields list = jsonFields<AttendanceData, IAsset>({
      {"headerIconType", &AttendanceData::headerIconType},
      {"iconType{}", &AttendanceData::iconType},
      {"icon{}", &AttendanceData::icon, IconCode()},
      {"birthday", &AttendanceData::birthday, IconCode()},
      {"years", &AttendanceData::years},
      {"months", &AttendanceData::months},
      {"days", &AttendanceData::days},
      {"quantity{}", &AttendanceData::quantity},
      {"birthdayName", &AttendanceData::birthdayName, CodeOf("ArtistData")},
      {"eventTitle", &AttendanceData::eventTitle, TextCode()}
  });
  return list;
}

// One reward to a record, so the names have no {} as they do in AttendanceData.
const JsonFields& AttendanceConsecutiveData::Fields() {
  static const JsonFields list = jsonFields<AttendanceConsecutiveData, IAsset>({
      {"iconType", &AttendanceConsecutiveData::iconType},
      {"icon", &AttendanceConsecutiveData::icon, IconCode()},
      {"year", &AttendanceConsecutiveData::year},
      {"months", &AttendanceConsecutiveData::months},
      {"consecutive", &AttendanceConsecutiveData::consecutive},
      {"quantity", &AttendanceConsecutiveData::quantity}
  });
  return list;
}

// "day{}" spreads over 31 fields, the longest month; in shorter months the last ones have no day
// of their own.
const JsonFields& AttendanceInfo::Fields() {
  static const JsonFields list = jsonFields<AttendanceInfo>({
      {"day{}",              &AttendanceInfo::day               },
      {"consecutiveCount",   &AttendanceInfo::consecutiveCount  },
      {"replenishmentCount", &AttendanceInfo::replenishmentCount}
  });
  return list;
}

// attendanceGroup has no CodeOf mark because it matches EventAttendanceData::attendanceGroup, not
// a code. timeStartAt and timeEndAt are members from ITiming, and must be listed since only IAsset
// is passed to jsonFields.
const JsonFields& AttendanceManagementData::Fields() {
  static const JsonFields list = jsonFields<AttendanceManagementData, IAsset>({
      {"attendanceType", &AttendanceManagementData::attendanceType},
      {"attendanceGroup", &AttendanceManagementData::attendanceGroup},
      {"playtimeAttendanceCode", &AttendanceManagementData::playtimeAttendanceCode, CodeOf("PlaytimeAttendanceData")},
      {"attendanceTitleLocale", &AttendanceManagementData::attendanceTitleLocale, TextCode()},
      {"attendanceDescripLocale", &AttendanceManagementData::attendanceDescripLocale, TextCode()},
      {"description", &AttendanceManagementData::description, TextCode()},
      {"timeStartAt", &AttendanceManagementData::timeStartAt},
      {"timeEndAt", &AttendanceManagementData::timeEndAt}
  });
  return list;
}

// A sheet is made of the records that share an attendanceGroup, one for each day. The reward
// arrays have five elements, and an element may be empty.
const JsonFields& EventAttendanceData::Fields() {
  static const JsonFields list = jsonFields<EventAttendanceData, IAsset>({
      {"attendanceGroup", &EventAttendanceData::attendanceGroup},
      {"days", &EventAttendanceData::days},
      {"headerIcon", &EventAttendanceData::headerIcon, IconCode()},
      {"rewardIcon{}", &EventAttendanceData::rewardIcon, IconCode()},
      {"rewardQuantity{}", &EventAttendanceData::rewardQuantity},
      {"rewardQuantityShow{}", &EventAttendanceData::rewardQuantityShow},
      {"popupStoreType", &EventAttendanceData::popupStoreType}
  });
  return list;
}

// isTakeReward covers 30 days here, against seven in ComebackStatus, so the two aren't
// interchangeable although they share names.
const JsonFields& NewAndComebackStatus::Fields() {
  static const JsonFields list = jsonFields<NewAndComebackStatus>({
      {"comebackAttendanceID", &NewAndComebackStatus::comebackAttendanceID},
      {"isTakeReward{}",       &NewAndComebackStatus::isTakeReward        },
      {"consecutiveCount",     &NewAndComebackStatus::consecutiveCount    },
      {"endAt",                &NewAndComebackStatus::endAt               },
      {"attendanceToken",      &NewAndComebackStatus::attendanceToken     }
  });
  return list;
}

// Six steps, as many as PlaytimeAttendance::isTakeReward has; change the array sizes together.
const JsonFields& PlaytimeAttendanceData::Fields() {
  static const JsonFields list = jsonFields<PlaytimeAttendanceData, IAsset>({
      {"runningTime{}", &PlaytimeAttendanceData::runningTime},
      {"rewardIcon{}", &PlaytimeAttendanceData::rewardIcon, IconCode()},
      {"rewardQuantity{}", &PlaytimeAttendanceData::rewardQuantity},
      {"rewardQuantityShow{}", &PlaytimeAttendanceData::rewardQuantityShow}
  });
  return list;
}

const JsonFields& PlaytimeAttendance::Fields() {
  static const JsonFields list = jsonFields<PlaytimeAttendance>({
      {"isTakeReward{}", &PlaytimeAttendance::isTakeReward},
      {"createdAt",      &PlaytimeAttendance::createdAt   }
  });
  return list;
}

// All four arrays have seven plain elements, so unlike the other reward tables there is no empty
// value to tell apart from 0.
const JsonFields& ComebackAttendanceData::Fields() {
  static const JsonFields list = jsonFields<ComebackAttendanceData, IAsset>({
      {"iconType{}", &ComebackAttendanceData::iconType},
      {"icon{}", &ComebackAttendanceData::icon, IconCode()},
      {"localeName{}", &ComebackAttendanceData::localeName, TextCode()},
      {"quantity{}", &ComebackAttendanceData::quantity}
  });
  return list;
}

// comebackAttendanceID leads to the ComebackAttendanceData record whose seven rewards isTakeReward
// ticks off.
const JsonFields& ComebackStatus::Fields() {
  static const JsonFields list = jsonFields<ComebackStatus>({
      {"comebackAttendanceID", &ComebackStatus::comebackAttendanceID, CodeOf("ComebackAttendanceData")},
      {"isTakeReward{}", &ComebackStatus::isTakeReward},
      {"endAt", &ComebackStatus::endAt}
  });
  return list;
}
