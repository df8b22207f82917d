#include "stage/rules/world_record.h"

bool IsNewWorldRecord(const WorldRecordAttempt& play) {
  if (play.holderScore && *play.holderScore >= play.score) return false;
  if (play.season == -1 || play.recordSeason != play.season) return false;
  return play.now > play.freeFrom || (play.now < play.freeFrom && play.score >= play.qualifyingScore);
}

DateTime DateOrLongPast(std::string_view text) {
  std::array<int, 6> parts{};  // year to second
  size_t count = 0;
  bool isInNumber = false;
  for (char c : text) {
    bool isDigit = c >= '0' && c <= '9';
    if (isDigit && !isInNumber && ++count > parts.size()) break;
    if (isDigit) parts[count - 1] = std::min(parts[count - 1] * 10 + (c - '0'), 99'999);
    isInNumber = isDigit;
  }
  auto [year, month, day, hour, minute, second] = parts;
  bool isMorning = text.find("오전") != text.npos, isAfternoon = text.find("오후") != text.npos;
  if (isMorning || isAfternoon) hour = hour % 12 + (isAfternoon ? 12 : 0);
  try {
    return DateTime(year, month, day, hour, minute, second);
  } catch (const std::out_of_range&) {
    return DateNone;
  }
}
