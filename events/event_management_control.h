#pragma once
#include "data/records/event.h"
#include "foundation/types.h"

// All events that run now, of any kind.
class EventManagementControl {
 public:
  static bool IsEvent();
  static void UpdateDisplayList();
  static const std::vector<Shared<EventManagementData>>& DisplayList();
  static Shared<EventManagementData> Find(int16_t code);  // null: there is no such event

  // --- Special events, whose missions the lobby points at.
  struct SpecialEvent {
    int16_t code = 0;
    Term term;
    bool isAllClear = false;
  };
  static bool IsRefreshSpecialTime();                     // one has begun or ended since the last look
  static void RefreshSpecialEventAllClear();              // looks again which are done
  static const std::vector<SpecialEvent>& SpecialTime();  // in the table's order
  static inline bool IsMissionNavigator = true;           // the lobby does so
};

// Their popup.
class EventManagementAssist {
 public:
  static void Open(std::function<void()> closed, bool notice);
};
