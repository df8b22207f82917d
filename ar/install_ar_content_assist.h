#pragma once
#include "content/types.h"

// Brings what an AR scene needs onto the device, after asking for its size.
class InstallARContentAssist {
 public:
  static void Open(bool isOutsideStudio, std::vector<Shared<DownloadPath>>, std::function<void(bool isOk)>);
};
