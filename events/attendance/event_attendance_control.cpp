#include "events/attendance/event_attendance_control.h"

#include "data/ports.h"
#include "events/attendance/attendance_management_control.h"
#include "net/time_control.h"
#include "specialstores/offers/popup_list_store_assist.h"

namespace {

using Data = EventAttendanceControl::Data;

const ContentControl control{"EventAttendanceControl", &EventAttendanceControl::Open, &EventAttendanceControl::Close};
const ConfiguredSetting giftBox{"EventAttendanceControl.GiftBoxCode", &EventAttendanceControl::GiftBoxCode};

std::vector<Shared<Data>> allDays;  // in the order of the table

std::vector<Shared<Data>> DaysOf(std::optional<int16_t> group) {
  std::vector<Shared<Data>> days;
  std::ranges::copy_if(allDays, std::back_inserter(days),
                       [group](auto& day) { return day->model->attendanceGroup == group; });
  return days;
}

bool IsFollowedByStore(const Shared<AttendanceManagementData>& sheet, int32_t today) {
  auto days = EventAttendanceControl::Find(sheet);
  return today >= 0 && size_t(today) < days.size() && days[size_t(today)]->IsPopupStore();
}

}  // namespace

void EventAttendanceControl::Open() {
  Close();
  for (auto row : Storage<int16_t, EventAttendanceData>::Values()) {
    auto day = std::make_shared<Data>(row);
    for (size_t i = 0; i < row->rewardIcon.size(); i++) {
      PackageItem item{IconType::NORMAL, row->rewardIcon[i], row->rewardQuantity[i]};
      if (!item.IsValid()) continue;
      day->Item.push_back(item);
      day->IsRewardItemQuantityShow.push_back(row->rewardQuantityShow[i].value_or(true));
    }
    allDays.push_back(day);
  }
}
void EventAttendanceControl::Close() { allDays.clear(); }

std::vector<Shared<Data>> EventAttendanceControl::Find(const Shared<AttendanceManagementData>& sheet) {
  return sheet ? DaysOf(sheet->attendanceGroup) : std::vector<Shared<Data>>();
}

EventAttendanceControl::Progress EventAttendanceControl::ProgressOf(int16_t group, const NewAndComebackStatus& status) {
  std::vector<bool> isTaken(status.isTakeReward.begin(), status.isTakeReward.end());
  isTaken.resize(DaysOf(group).size());  // the server counts on after the last one
  return {group, status.consecutiveCount - 1, std::move(isTaken), TimeControl::UnixMsToDateTime(status.endAt)};
}

EventAttendanceControl::Progress EventAttendanceControl::FindProgress(const AttendanceManagementData& sheet) {
  auto found = std::ranges::find(NewAndComebackStatusList, sheet.attendanceGroup, &Progress::group);
  return found == NewAndComebackStatusList.end() ? Progress() : *found;
}

bool EventAttendanceControl::IsChangeDay() { return ChangeDayTime < TimeControl::CurrentTime(); }

DateTime EventAttendanceControl::NewAndComebackEndTime() {
  DateTime end = DateNone;
  for (auto& sheet : NewAndComebackStatusList) end = std::max(end, sheet.end);
  return end;
}
bool EventAttendanceControl::IsNewAndComebackAttendance() { return IsUpdateNewAndComebackAttendanceButton(); }
bool EventAttendanceControl::IsUpdateNewAndComebackAttendanceButton() {
  return NewAndComebackEndTime() > TimeControl::CurrentTime();
}

bool EventAttendanceControl::IsNewMark() {
  return std::ranges::any_of(NewAndComebackStatusList, [](const Progress& sheet) {
    for (size_t day = 0; sheet.IsReached(day) && day < sheet.isTaken.size(); day++)
      if (!sheet.isTaken[day]) return true;
    return false;
  });
}

void EventAttendanceControl::OpenPopupStore(std::function<void()> closed, AttendanceType type) {
  if (AttendanceManagementControl::GetAttendanceList(type).empty()) AttendanceManagementControl::UpdateDisplayList();
  auto& sheets = AttendanceManagementControl::GetAttendanceList(type);
  bool isDue = false;
  if (type == AttendanceType::NONE) {
    auto shown =
        std::ranges::find(sheets, AttendanceManagementControl::OpenIndex, [](auto& each) { return each->code; });
    // After its last day a sheet is at that day.
    if (shown != sheets.end())
      isDue = IsFollowedByStore(*shown, std::min(EventProgress.today, int32_t(Find(*shown).size()) - 1));
  } else {
    isDue = std::ranges::any_of(sheets, [](auto& each) { return IsFollowedByStore(each, FindProgress(*each).today); });
  }
  if (isDue) return PopupListStoreAssist::Open(std::move(closed), type);
  if (closed) closed();
}
