#pragma once
#include "content/types.h"
#include "data/records/help.h"
#include "wallet/user_prefs.h"

// The cards with which the operators present what is new in the game. They are asked for while the contents open.
class UpdateNoticeControl {
 public:
  struct Data {
    UpdateNoticeInfo model;
    Term DisplayTerm;
    Shared<DownloadPath> ImagePath;

    explicit Data(UpdateNoticeInfo);
  };
  using List = std::vector<Shared<Data>>;

  static void Open(std::function<void()> loaded);  // not called when the server refuses
  static void Close();

  static void UpdateDisplayList();   // for the player's language and the present time
  static const List& DisplayList();  // in their order

  // --- The player doesn't want to see them again today.
  static bool SameTodayCheck() { return UserControl::SameDayCheck(DAYCHECK_KEY); }
  static void TodayCheckSave() { UserControl::SaveDayCheck(DAYCHECK_KEY); }

  static int32_t ShowCount() { return UserControl::Prefs::GetInt("update_notice_show_count"); }  // by themselves
  static void SetShowCount(int32_t count) { UserControl::Prefs::SetInt("update_notice_show_count", count); }

  static inline int32_t RefreshTime = 300;  // seconds that a card stands

 private:
  static constexpr std::string_view DAYCHECK_KEY = "Close_AutoPopupNotice";
};
