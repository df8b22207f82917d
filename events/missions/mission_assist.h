#pragma once
#include "events/missions/screens/mission_popup.h"

// The popup of missions: the player sees them, goes where one can be done, takes what they give, and opens events.
class MissionAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk)>;
  static void Open(CompleteCallback, MissionPopup::TAP);

  static bool IsNewMark();                                          // a reward waits: for the lobby
  static void GetMissionList(std::function<void(int32_t result)>);  // asks for them, under the loading sign
};
