#pragma once
#include "foundation/types.h"

// The season pass: points lead from tier to tier, and each tier gives something.
class StarPassControl {
 public:
  static bool IsStarPassOpen();  // a season runs
  static bool IsTotalNewMark();  // a pass on display has something new
  static bool IsTotalNewMark(int32_t pass);

  class DataInfo {  // one pass that is on display
   public:
    int16_t CurrentStarPassTier() const;
    int16_t AddTierPointLevel(int32_t experience);  // points that were just granted; gives the tier before them
  };

  static void GetStarPassState(std::function<void(int32_t result)>);  // -15001: there is no season
  static Shared<DataInfo> DisplayData();                              // the one that the player looks at; null: none
  static Shared<DataInfo> GetDisplayData(int32_t pass);               // null: it isn't on display
  static void RefreshStarPassInfo(std::function<void(int32_t result)>, const Shared<DataInfo>&);  // from the server
};

class StarPassAssist {
 public:
  static void Open(std::function<void()> closed);  // the present pass, with its banner
  // --- What gets old while the player stands in the lobby.
  static bool IsRefreshStarPassInfo();
  static void GetStarPassState(std::function<void()> done);
  static bool IsMissionChanged(DateTime now);
  static void GetMissionList();

  static void OpenPopup_StarPassPeriod(std::function<void()> closed);  // "this pass is over"
};
