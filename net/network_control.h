#pragma once
#include "engine/std.h"

// Brings the connection to the game server up.
class NetworkControl {
 public:
  static std::string MaintenanceUrl();  // of the page shown during maintenance; empty: there is none
  static void OpenMaintenanceNoticeURL();
};
