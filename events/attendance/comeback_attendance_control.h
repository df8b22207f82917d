#pragma once
#include "data/records/attendance.h"
#include "events/attendance/package_item.h"

// What the seven days bring to those who were away long. Open while the contents are.
class ComebackAttendanceControl {
 public:
  struct Data {
    Shared<ComebackAttendanceData> model;
    std::vector<PackageItem> Item;  // one for each day
  };

  static void Open();
  static void Close();
  static Shared<Data> Find(int16_t code);  // null: there are no such days
};
