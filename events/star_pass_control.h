#pragma once
#include "engine/std.h"

// The season pass: points lead from tier to tier, and each tier gives something.
class StarPassControl {
 public:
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
  static void OpenPopup_StarPassPeriod(std::function<void()> closed);  // "this pass is over"
};
