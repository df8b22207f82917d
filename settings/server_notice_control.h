#pragma once
#include "net/records.h"

// The operators' announcements, which run across the screen.
class ServerNoticeControl {
 public:
  static void Open();  // afresh, at each sign-in
  static void StartServerNotice();
  static void SetData(const std::vector<SimpleNotice>&);
  static void SetServerNoticeVersion(int32_t);
  static int32_t ServerNoticeVersion();  // of those that are shown; requests carry it
};
