#pragma once
#include "wallet/user_prefs.h"

// What is new in the game, unless the player has closed it for today.
class UpdateNoticeAssist {
 public:
  static void Open(bool isForce, bool checkBoxActive, std::function<void(bool isOk)>);
  static void Close();
};

struct UpdateNoticeControl {
  static int32_t ShowCount() { return UserControl::Prefs::GetInt("update_notice_show_count"); }
  static void SetShowCount(int32_t count) { UserControl::Prefs::SetInt("update_notice_show_count", count); }
};
