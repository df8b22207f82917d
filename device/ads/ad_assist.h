#pragma once
#include "app/popups/popup.h"
#include "net/enums.h"

// The player watches a rewarded video, or looks at offers.
class ADAssist {
 public:
  enum class OfferwallType : int32_t { Basic, Regional };
  static constexpr auto BasicOfferwallType = OfferwallType::Basic;

  // Asks first, with the texts of `popupCode`, and answers whether the video was watched. One at a time: the latest
  // gets the answer.
  // For offers, `popupCode` is the type of the wall, and `popup` is out of sight while the player is asked. True also
  // when there were offers that nobody took.
  static void Open(ADType, int32_t popupCode, std::function<void(bool)> callback = {}, Ref<Popup> popup = {});
  static int32_t ParseOfferwallType(const std::string&);  // a number, or the name of a type; else the basic one

  // --- The reward afterwards. Refusals end the flow, and the callback doesn't come.
  static void GetAdReward(ADType, std::function<void(bool)> callback);
  static void GetAdRewardResult(std::function<void()> callback);  // that of the last play once more
};

// "Again in 1:05:09". Calls back once, when the player has read it or the time is over.
class AdTimeAssist {
 public:
  static void Open(ADType, std::function<void()> callback);
};
