#pragma once
#include "app/popups/popup.h"
#include "events/attendance/screens/calendar_item_view.h"

// Several rewards side by side.
class AttendanceRewardView : public View {
 public:
  Ref<Label> message;
  Ref<Object> anniversary;
  Ref<Label> anniversaryMessage;
  std::vector<Ref<CalendarItemView>> item;
  std::vector<Ref<Object>> plus;
  FIELDS(AttendanceRewardView, View, message, anniversary, anniversaryMessage, item, plus)
};

// The same below the names of those who celebrate.
class AttendanceBirthDayRewardView : public AttendanceRewardView {
 public:
  Ref<Label> celebrationMsg;
  Ref<RawImage> birthdayIcon;
  Ref<Label> dayMsg, nameMsg, rewardNameMsg;
  FIELDS(AttendanceBirthDayRewardView, AttendanceRewardView, celebrationMsg, birthdayIcon, dayMsg, nameMsg,
         rewardNameMsg)
};

// "Custom/Popup_Attendance_Reward": what a day brings.
class AttendanceRewardPopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<CalendarItemView::Params> items;
    std::string anniversaryTxt;
    struct Birthday {
      std::string celebrationTxt;
      Shared<DownloadPath> iconPath;
      std::string dayTxt, nameTxt, rewardNameTxt;
    };
    std::optional<Birthday> birthday;
  };

  void OnBuild() override;

  Ref<AttendanceRewardView> normalRewardView;
  Ref<AttendanceBirthDayRewardView> birthDayRewardView;
  FIELDS(AttendanceRewardPopup, Popup, normalRewardView, birthDayRewardView)
};
