#pragma once
#include "app/popups/popup.h"

// The player takes a mission's reward, in the popup that lists it. That one is hidden meanwhile, and comes back with
// its present rows.
struct MissionClaim {
  int32_t progressId = 0;
  std::string source;                                  // for those who study the game
  std::function<void()> taken;                         // the server has given it; then the rewards are shown
  void (*fetch)(std::function<void(int32_t result)>);  // asks for the list, when the server knows no such mission
};
Task ClaimMission(Ref<Popup> list, MissionClaim);
