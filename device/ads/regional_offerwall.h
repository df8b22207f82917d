#pragma once
#include "engine/std.h"

// The offerwall of the region "KR": a page that another service opens.
class RegionalOfferwallControl {
 public:
  static bool IsOn();  // the key vault has its keys
  static void Initialize();
  static void SetUserID(const std::string&);
  static void RequestOfferwallPage(std::function<void(bool)>);  // one that is on always has offers
  static void ShowOfferwallPage(std::function<void(bool)>, std::function<void()> closed);
};
