#pragma once
#include "content/types.h"

// Brings what an AR scene needs onto the device, after asking for its size. There is one such flow: a second opening
// takes over the one that runs, and only its caller hears of the end.
class InstallARContentAssist {
 public:
  static void Open(bool isKORRIMO, std::vector<Shared<DownloadPath>>, std::function<void(bool isOk)>);
};
