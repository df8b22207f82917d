#pragma once
#include "app/popups/popup.h"
#include "content/types.h"
#include "foundation/types.h"

// One of the looks of a day.
class EventAttendanceItem : public Component {
 public:
  Ref<Label> timeText;
  Ref<RawImage> rewardImage;
  Ref<Label> rewardText, completeText;
  FIELDS(EventAttendanceItem, Component, timeText, rewardImage, rewardText, completeText)
};

// A day of a sheet.
class EventAttendanceSlot : public View {
 public:
  enum class ItemType : int32_t { Normal, Available, Complete };  // not reached; to be taken; taken
  struct Params {
    ItemType type = ItemType::Normal;
    Shared<DownloadPath> headerIconPath;
    std::string rewardText, timeText, completeText;
  };
  void SetItem(const Params&);
  void ShowType(ItemType);

  std::vector<Ref<EventAttendanceItem>> Item;  // by type
  FIELDS(EventAttendanceSlot, View, Item)
};

// "Custom/Popup_Attendance_event": a sheet of up to thirty days. Days count from 0.
class EventAttendancePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::vector<EventAttendanceSlot::Params> itemParam;
    std::string bottomText;
    DateTime endTime = DateNone;
    std::function<void(Ref<EventAttendancePopup>, int32_t day)> onGet;
    std::function<void(Ref<EventAttendancePopup>)> onHelp;
    std::function<bool()> isTodayLogin;                        // another day has begun
    std::function<void(Ref<EventAttendancePopup>)> changeDay;  // called once for each
  };

  void SetComplete(int32_t day);   // it was taken
  void SetChangeDay(int32_t day);  // it was reached
  void TouchLock(bool);            // X and the back key work on

  void OnBuild() override;
  void eachFrame() override;
  void OnClickItem(Ref<Object> slot);
  void OnHelp();

  std::vector<Ref<EventAttendanceSlot>> slots;  // named after their days
  Ref<LayoutGroup> grid;
  Ref<Label> bottomText, remainingTime;
  Ref<Object> attendanceTouchLock;
  FIELDS(EventAttendancePopup, Popup, slots, grid, bottomText, remainingTime, attendanceTouchLock, OnClickItem, OnHelp)

 private:
  int64_t shownSecond_ = -1;  // until the end
  void UpdateRemainingTime();
  void ShowDay(int32_t day, EventAttendanceSlot::ItemType);
};
