#pragma once
#include "specialstores/offers/popup_list_store_control.h"

// Shows the offers: first those for new players or for those who came back, then those for everybody.
class PopupListStoreAssist {
 public:
  enum class Occasion {
    AfterAttendance,  // one list alone, which follows a reward
    Lobby,            // by themselves, unless the player has closed them for today
    Asked,            // the player wants to see them
  };
  static void Open(std::function<void()> closed, AttendanceType, Occasion = Occasion::AfterAttendance);
};
