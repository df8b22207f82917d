#include "events/attendance/comeback_attendance_control.h"

#include "data/ports.h"

namespace {

const ContentControl control{"ComebackAttendanceControl", &ComebackAttendanceControl::Open,
                             &ComebackAttendanceControl::Close};

std::map<int16_t, Shared<ComebackAttendanceControl::Data>> map;

}  // namespace

void ComebackAttendanceControl::Open() {
  Close();
  for (auto row : Storage<int16_t, ComebackAttendanceData>::Values()) {
    auto& days = map[row->code] = std::make_shared<Data>(row);
    for (size_t i = 0; i < row->icon.size(); i++)
      days->Item.push_back({IconType(row->iconType[i]), row->icon[i], row->quantity[i], row->localeName[i]});
  }
}
void ComebackAttendanceControl::Close() { map.clear(); }

Shared<ComebackAttendanceControl::Data> ComebackAttendanceControl::Find(int16_t code) {
  auto found = map.find(code);
  return found == map.end() ? nullptr : found->second;
}
