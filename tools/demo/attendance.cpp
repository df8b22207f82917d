#include "data/records/attendance.h"

#include "data/records/cards.h"
#include "tools/demo/world.h"

// Rewards for coming back: the sheets of this month and the next, of events, and of time played.
namespace demo {

namespace {

using namespace std::chrono;

year_month_day dateOf(int64_t time) {  // on the players' clock
  return floor<days>(sys_time<milliseconds>(milliseconds(time + 9 * hour)));
}

void addMonth(World& world, year_month month) {
  constexpr int16_t giftBox = 215, anniversary = 253;
  int16_t diamond = world.icon("Diamond"), points = world.icon("Rhythm point"), cake = world.icon("Birthday");
  unsigned last = unsigned((month / std::chrono::last).day());
  for (unsigned number = 1; number <= last; number++) {
    auto& row = world.add<AttendanceData>();
    row.years = int16_t(int(month.year()));
    row.months = int16_t(unsigned(month.month()));
    row.days = int16_t(number);
    bool isGift = number % 7 == 0;
    row.iconType[0] = IconType::NORMAL;
    row.icon[0] = isGift ? diamond : points;
    row.quantity[0] = isGift ? 20 : 300;
    if (isGift) {
      row.headerIconType = IconType::GIFT_BOX;
      row.iconType[1] = IconType::GIFT_BOX;
      row.icon[1] = giftBox;
      row.quantity[1] = 1;
    }
    for (auto& artist : world.all<ArtistData>()) {
      auto birthday = dateOf(*artist->bonusBirthday);
      if (birthday.month() == month.month() && unsigned(birthday.day()) == number)
        row.birthdayName.push_back(artist->code32);
    }
    if (!row.birthdayName.empty()) {
      row.headerIconType = IconType::BIRTH_DAY;
      row.birthday = cake;
    } else if (number == 15) {
      row.headerIconType = IconType::ANNIVERSARY;
      row.iconType[1] = IconType::ANNIVERSARY;
      row.icon[1] = anniversary;
      row.quantity[1] = 1;
      row.eventTitle = world.text("빔브렐 기념일", "Vimbrel day");
    }
  }
  for (int16_t run : {7, 14, 21}) {
    auto& row = world.add<AttendanceConsecutiveData>();
    row.icon = diamond;
    row.year = int16_t(int(month.year()));
    row.months = int16_t(unsigned(month.month()));
    row.consecutive = run;
    row.quantity = run * 2;
  }
}

void addSheets(World& world) {
  constexpr struct {
    AttendanceType type;
    const char *korean, *english;
    double start, end;
  } sheets[] = {
      {AttendanceType::NONE,     "출석 이벤트",      "Attendance event",      -3,   11 },
      {AttendanceType::NONE,     "다음 출석 이벤트", "Next attendance event", 15,   29 },
      {AttendanceType::NEWBIE,   "환영 출석",        "Welcome",               -100, 300},
      {AttendanceType::COMEBACK, "복귀 출석",        "Welcome back",          -100, 300},
      {AttendanceType::PLAYTIME, "플레이 타임 보상", "Time played",           -100, 300},
  };
  int16_t diamond = world.icon("Diamond"), points = world.icon("Rhythm point");
  for (auto& sheet : sheets) {
    auto& row = world.add<AttendanceManagementData>();
    row.attendanceType = int16_t(sheet.type);
    row.attendanceTitleLocale = world.text(sheet.korean, sheet.english);
    row.attendanceDescripLocale = world.text("매일 보상을 받으세요.", "A reward every day.");
    row.description = world.text("하루는 오전 9시에 바뀝니다.", "A day begins at 9:00.");
    row.timeStartAt = world.at(sheet.start);
    row.timeEndAt = world.at(sheet.end);
    if (sheet.type == AttendanceType::PLAYTIME) {
      row.playtimeAttendanceCode = int16_t(1);
      continue;
    }
    row.attendanceGroup = row.code;
    for (int16_t number = 1; number <= 14; number++) {
      auto& reward = world.add<EventAttendanceData>();
      reward.attendanceGroup = row.code;
      reward.days = number;
      if (number % 7 == 0) reward.headerIcon = int16_t(1504);
      reward.rewardIcon = {number % 7 ? points : diamond};
      reward.rewardQuantity = {number % 7 ? 200 * number : 30};
      reward.rewardQuantityShow = {true};
      reward.popupStoreType = number == 3;
    }
  }
  auto& played = world.add<PlaytimeAttendanceData>(1);
  constexpr int16_t minutes[] = {5, 10, 20, 30, 45, 60};
  for (size_t i = 0; i < std::size(minutes); i++) {
    played.runningTime[i] = minutes[i];
    played.rewardIcon[i] = points;
    played.rewardQuantity[i] = 20 * minutes[i];
    played.rewardQuantityShow[i] = true;
  }
  auto& comeback = world.add<ComebackAttendanceData>(1);
  for (size_t i = 0; i < 7; i++) {
    comeback.icon[i] = diamond;
    comeback.localeName[i] = world.text("다이아몬드", "Diamonds");
    comeback.quantity[i] = 10 * int32_t(i + 1);
  }
}

}  // namespace

void addAttendance(World& world) {
  auto today = dateOf(world.options.now);
  year_month month = today.year() / today.month();
  addMonth(world, month);
  addMonth(world, month + months(1));
  addSheets(world);
}

}  // namespace demo
