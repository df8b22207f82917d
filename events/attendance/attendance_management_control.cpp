#include "events/attendance/attendance_management_control.h"

#include "data/ports.h"
#include "net/time_control.h"

namespace {

using List = AttendanceManagementControl::List;

const ContentControl control{"AttendanceManagementControl", &AttendanceManagementControl::Open,
                             &AttendanceManagementControl::Close};

struct {
  bool isOpened = false;
  std::map<AttendanceType, List> running;
} state;

}  // namespace

void AttendanceManagementControl::Open() {
  state.isOpened = true;
  UpdateDisplayList();
}
void AttendanceManagementControl::Close() { state = {}; }
bool AttendanceManagementControl::IsOpened() { return state.isOpened; }

void AttendanceManagementControl::UpdateDisplayList() {
  if (!state.isOpened) return;
  state.running.clear();
  auto now = TimeControl::CurrentTime();
  for (auto sheet : Storage<int16_t, AttendanceManagementData>::Values())
    if (TypeUtility::ToTerm(*sheet, 0, 0).Contains(now))
      state.running[AttendanceType(sheet->attendanceType)].push_back(sheet);
  for (auto& [type, sheets] : state.running)
    std::ranges::stable_sort(sheets, {}, [](auto& sheet) { return sheet->timeStartAt; });
}

const List& AttendanceManagementControl::GetAttendanceList(AttendanceType type) {
  static const List none;
  auto found = type == AttendanceType::PLAYTIME ? state.running.end() : state.running.find(type);
  return found == state.running.end() ? none : found->second;
}

Shared<AttendanceManagementData> AttendanceManagementControl::Find(int32_t code) {
  if (!state.isOpened || code != int16_t(code)) return nullptr;
  return Storage<int16_t, AttendanceManagementData>::Find(int16_t(code));
}

Shared<AttendanceManagementData> AttendanceManagementControl::FindPlaytimeTodayData() {
  UpdateDisplayList();
  auto found = state.running.find(AttendanceType::PLAYTIME);
  return found == state.running.end() ? nullptr : found->second.front();
}
