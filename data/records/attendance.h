#pragma once
#include "data/enums.h"
#include "data/storage.h"
#include "foundation/term.h"

// --- Rewards for coming back each day of a month.

struct AttendanceData : IAsset {
  std::optional<IconType> headerIconType;
  std::array<std::optional<IconType>, 8> iconType;
  std::array<std::optional<int16_t>, 8> icon;
  std::optional<int16_t> birthday;
  int16_t years = 0, months = 0, days = 0;
  std::array<std::optional<int32_t>, 8> quantity;
  std::vector<int32_t> birthdayName;
  std::optional<int32_t> eventTitle;
  static const JsonFields& Fields();
};

// For several days without a gap.
struct AttendanceConsecutiveData : IAsset {
  IconType iconType{};
  int16_t icon = 0;
  int16_t year = 0, months = 0;
  int16_t consecutive = 0;
  int32_t quantity = 0;
  static const JsonFields& Fields();
};

struct AttendanceInfo {
  std::array<bool, 31> day{};  // its reward was taken
  int16_t consecutiveCount = 0, replenishmentCount = 0;
  static const JsonFields& Fields();
};

// --- Sheets of an event, for new players, for those who return, and for time played.

struct AttendanceManagementData : IAsset, ITiming {
  int16_t attendanceType = 0;              // AttendanceType
  std::optional<int16_t> attendanceGroup;  // EventAttendanceData::attendanceGroup
  std::optional<int16_t> playtimeAttendanceCode;
  int64_t attendanceTitleLocale = 0, attendanceDescripLocale = 0, description = 0;
  static const JsonFields& Fields();
};

// One day.
struct EventAttendanceData : IAsset {
  int16_t attendanceGroup = 0;
  int16_t days = 0;
  std::optional<int16_t> headerIcon;
  std::array<std::optional<int16_t>, 5> rewardIcon;
  std::array<std::optional<int32_t>, 5> rewardQuantity;
  std::array<std::optional<bool>, 5> rewardQuantityShow;
  bool popupStoreType = false;  // offers open afterwards
  static const JsonFields& Fields();
};

struct NewAndComebackStatus {
  int16_t comebackAttendanceID = 0;
  std::array<bool, 30> isTakeReward{};
  int16_t consecutiveCount = 0;  // today included
  int64_t endAt = 0;
  int16_t attendanceToken = 0;
  static const JsonFields& Fields();
};

struct PlaytimeAttendanceData : IAsset {
  std::array<std::optional<int16_t>, 6> runningTime;  // minutes
  std::array<std::optional<int16_t>, 6> rewardIcon;
  std::array<std::optional<int32_t>, 6> rewardQuantity;
  std::array<std::optional<bool>, 6> rewardQuantityShow;
  static const JsonFields& Fields();
};

// Today's.
struct PlaytimeAttendance {
  std::array<bool, 6> isTakeReward{};
  int64_t createdAt = 0;
  static const JsonFields& Fields();
};

// --- Seven days for those who were away long.

struct ComebackAttendanceData : IAsset {
  std::array<int16_t, 7> iconType{};  // ComebackItemView::ICON_TYPE
  std::array<int16_t, 7> icon{};
  std::array<int32_t, 7> localeName{};
  std::array<int32_t, 7> quantity{};
  static const JsonFields& Fields();
};

struct ComebackStatus {
  int16_t comebackAttendanceID = 0;
  std::array<bool, 7> isTakeReward{};
  int64_t endAt = 0;
  static const JsonFields& Fields();
};
