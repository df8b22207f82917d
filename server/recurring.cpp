/*
 * Tells which occurrence of a recurring row a player meets, as a start time and as a key for his
 * saved state. keyOf builds on beginOf, which first asks audienceOf whom the row is for.
 */
#include "server/recurring.h"

#include "data/records/event.h"
#include "net/enums.h"
#include "server/attendance.h"

namespace standin {

namespace {

AttendanceType audienceOf(const Json& row) {
  // These columns go first: the event type decides only for a row that has neither.
  for (auto column : {"userCheck", "attendanceType"})  // of offers and sheets
    if (!row[column].isNull()) return AttendanceType(numberOf(row[column]));
  switch (EventManagementType(numberOf(row["eventType"]))) {
    case EventManagementType::NEWBIE:
      return AttendanceType::NEWBIE;
    case EventManagementType::COMEBACK:
      return AttendanceType::COMEBACK;
    default:
      return AttendanceType::NONE;
  }
}

}  // namespace

int64_t beginOf(const Player& player, const Json& row) {
  auto audience = audienceOf(row);
  if (audience == AttendanceType::NEWBIE || !row["liveThemePackageID"].isNull()) return 0;
  if (audience == AttendanceType::COMEBACK) return returnedAt(player);
  for (auto column : {"timeStartAt", "sellStartAt", "startAt"})
    if (!row[column].isNull()) return numberOf(row[column]);
  return 0;
}

std::string keyOf(const Player& player, const Json& row) {
  auto code = numberOf(row["code"]), begin = beginOf(player, row);
  // Code 12 begun at 5000 gives "12 5000"; with a beginning of 0 it is just "12".
  return begin ? fmt::format("{} {}", code, begin) : std::to_string(code);
}

}  // namespace standin
