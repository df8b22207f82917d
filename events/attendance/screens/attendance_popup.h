#pragma once
#include "app/popups/popup.h"
#include "app/texts/flow_title.h"
#include "events/attendance/rules/month_grid.h"
#include "events/attendance/screens/calendar_item_view.h"
#include "events/attendance/screens/consecution_item_view.h"

// "Custom/Popup_Attendance": the month in which each day brings something, and the gauge of the days without a gap. It
// asks its opener for all that it shows.
class AttendancePopup : public Popup {
 public:
  struct Params : PopupParams {
    std::function<void(Ref<AttendancePopup>, int32_t day)> onClickedItemHandler;
    std::function<void(Ref<AttendancePopup>)> onAutoReceive;  // the gauge has reached a bonus that today's check earned
    // Another day or month has begun, and the player is told of it instead.
    std::function<bool(Ref<AttendancePopup>)> noticeDayChanged, noticeMonthChanged;
    std::function<DateTime()> timeFunc;
    std::function<int32_t()> consecutiveCount;  // days without a gap
    std::function<int32_t()> lastConsecutive;   // days for the last bonus
    std::string consecutiveBonusText, infoText;
    std::function<std::string()> monthText, brithdayText;
    std::function<std::optional<ConsecutionItemView::Params>(size_t index)> consecutiveFunc;  // none: no such bonus
    std::function<CalendarItemView::Params(int32_t day)> calendarFunc;  // without a day: it brings nothing
  };

  void RefreshMonth(bool isBuild);  // all of the present one
  void PlayReceive(bool isValid);   // today was taken, and that earned a bonus, too
  void TouchLock(bool);

  void OnBuild() override;
  void OnClose() override;
  bool OnClickOverride(Ref<Object>) override;
  void OnBack() override;
  void whenEnabled() override;
  void whenDisabled() override;

  void OnDay(Ref<Object> cell);
  void OnTouchArea() { OnToday(); }

  Ref<Label> bonus, info, monthValue, monthText;
  Ref<Image> gauge;
  float posConsMin = 0, posConsMax = 560;
  std::vector<Ref<ConsecutionItemView>> consecutionItems;
  Ref<Object> today, birthdayObj;
  Ref<FlowTitle> birthdayMessage;
  Ref<Object> attendanceTouchLock, touchArea;
  Ref<LayoutGroup> calendar;
  std::vector<Ref<CalendarItemView>> calendarItems;  // six rows of seven, named after their places
  float fillSpeed = 0.2f;
  FIELDS(AttendancePopup, Popup, bonus, info, monthValue, monthText, gauge, posConsMin, posConsMax, consecutionItems,
         today, birthdayObj, birthdayMessage, attendanceTouchLock, touchArea, calendar, calendarItems, fillSpeed, OnDay,
         OnTouchArea)

 private:
  bool isReceive_ = false;  // today's is taken: OK closes
  TaskHandle receiving_;

  void RefreshConsecutive();
  void RefreshCalendar(bool isBuild);
  void ClaculateBackgroundSize(int32_t weeks);
  bool IsBonusDay() const;  // the player's days reach exactly a bonus
  ConsecutiveGauge Gauge() const;
  float DestFillAmount() const;
  void OnToday();
  void OnScreenChanged(Vec2);
  Task Receive(bool isValid);
  Task FillConsecutiveGauge();
  Task PlayReachedBonuses();
};
