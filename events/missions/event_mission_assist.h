#pragma once
#include "app/uri_execute.h"

// The missions of one event: the player sees them, goes where one can be done, and takes what they give.
class EventMissionAssist {
 public:
  using CompleteCallback = std::function<void(bool isOk)>;  // false: the player follows a mission's link
  // `closecallback` hears how that link ended, and Cancel when none was followed. Group 0: all missions.
  static void Open(int16_t eventCode, CompleteCallback, UriExecuteControl::OnResult closecallback, int16_t groupCode);

  static void GetEventMissionList(std::function<void(int32_t result)>);  // asks for them, under the loading sign
};
