#pragma once
#include "foundation/types.h"

// The season pass as the player meets it: the passes that run, one of them with tiers and missions, and what he takes
// and buys there.
class StarPassAssist {
 public:
  enum class OPEN_TYPE : int32_t { TIER_REWARD_VIEW, MISSION_VIEW, BUY_PREMIUM_PASS, BANNER };
  enum class POPUP_EVENT_TYPE : int32_t { EVENT_NULL, CLOSE, ON_BTN_X };  // EVENT_NULL: there was nothing to show
  using CompleteCallback = std::function<void(POPUP_EVENT_TYPE)>;
  using OpenCallback = std::function<void(bool isOk)>;
  static void Open(CompleteCallback, OPEN_TYPE, OpenCallback, int32_t starpassID);  // -1: the first that runs
  static void Open(std::function<void()> closed);                                   // the passes that run

  // For who wants to open one: whether any runs. The server knows of a new season, and without one the player is told.
  static void CheckOpen(std::function<void(bool isOpen)>);

  // --- What gets old while the player stands in the lobby.
  static bool IsOpenStarPass();
  static bool IsRefreshStarPassInfo();
  static bool IsMissionChanged(DateTime now);
  // Both ask under the loading sign, and always answer.
  static void GetStarPassState(std::function<void(int32_t result)>);
  static void GetMissionList(std::function<void(int32_t result)> = {});  // does nothing before the next day

  static void OpenPopup_StarPassPeriod(std::function<void()> closed);  // "this pass is over"
};
