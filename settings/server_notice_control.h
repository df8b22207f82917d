#pragma once
#include "net/handler.h"
#include "net/records.h"

// The operators' announcements, which run across the menus one after the other. The server sends its list with some
// replies; requests carry the version of the one that is here. Until the first sign-in these do nothing.
class ServerNoticeControl {
 public:
  static void Open();  // afresh, at each sign-in
  static void Close();
  static bool IsOpened();

  // Of a reply that may carry a list. Without one, or with the version that is here, all stays as it is.
  static void Take(const Handle& reply, const std::vector<SimpleNotice>&, int32_t version);
  static void SetData(const std::vector<SimpleNotice>&);  // a new list: all of it is due at once
  static void SetServerNoticeVersion(int32_t);
  static int32_t ServerNoticeVersion();

  static std::string GetServerNotice();  // the next one that is due, which counts as shown then; empty: none

  // --- The screens on which they run switch them on. Each scene switches them off when it closes; what runs then still
  // runs to its end.
  static void StartServerNotice();
  static void StopServerNotice();
  static bool IsStarted();
};
