/*
 * Fills popups about attendance, playtime and collecting with fixed sample contents and registers
 * them in a PopupGallery under readable names. When an entry is run, its Show function builds a
 * parameter object, mostly through New, and gives it to Open, which opens the popup and passes its
 * result on to heard. The table at the end repeats the popup's path and title next to the
 * function, so a change to either has to be made in both places. The Show functions share no
 * state; their callbacks answer with constants, texts and times taken from the clock.
 */
#include "app/texts/locale.h"
#include "events/attendance/screens/attendance_popup.h"
#include "events/attendance/screens/comeback_popup.h"
#include "events/attendance/screens/event_attendance_popup.h"
#include "events/attendance/screens/playtime_popup.h"
#include "events/attendance/screens/reward_preview_popup.h"
#include "events/hub/screens/collect_event_open_popup.h"
#include "events/hub/screens/collect_event_popup.h"
#include "events/hub/screens/event_select_card_popup.h"
#include "foundation/format.h"
#include "net/time_control.h"
#include "tools/tours/gallery_popups.h"

// Rewards for coming back, boxes for tickets, and the choice of a card.
namespace {

using Heard = PopupGallery::Heard;

// Takes a text id, not a text: T turns it into the title, and the OK button gets one common text.
// Functions that want no OK text clear it afterwards.
template <class Params>
Shared<Params> New(int32_t title) {
  auto p = std::make_shared<Params>();
  p->title = T(title);
  p->btnOkText = T(31014001);
  return p;
}
// Adds the "Custom/" prefix itself, so callers pass the bare name while the table below spells out
// the whole path. The lambda copies heard, because the result may arrive when the reference passed
// in is gone.
void Open(const std::string& popup, const Shared<PopupParams>& params, const Heard& heard) {
  ViewControl::OpenPopup("Custom/" + popup, params, [heard](Ref<Popup>, const PopupResult& result) { heard(result); });
}
Shared<DownloadPath> Diamond() { return PopupGallery::Picture("icon/301.png"); }

void ShowCalendar(const Heard& heard) {
  auto p = New<AttendancePopup::Params>(31012001);
  p->consecutiveBonusText = T(31012002);
  p->infoText = T(31013002);
  // August 2026 begins on a Saturday and has 31 days, so its last day falls into a sixth row
  // whether weeks start on Sunday or on Monday.
  p->timeFunc = [] { return DateTime(2026, 8, 21); };  // a month of six weeks
  p->monthText = [] { return "SEPTEMBER"; };
  p->brithdayText = [] { return "Aug 21 Mina, Joon " + T(31063002); };
  // With 14 days in a row, three of the steps listed in consecutiveFunc are reached (3, 7, 14) and
  // two are still ahead (21, 28).
  p->consecutiveCount = [] { return 14; };
  p->lastConsecutive = [] { return 28; };
  p->noticeDayChanged = p->noticeMonthChanged = [](auto) { return false; };
  p->onClickedItemHandler = [](auto, auto) {};
  // The popup asks by index, and nullopt tells it that there are no more steps: 0 to 4 give an
  // item, 5 gives none. Adding a day to the list is enough, since the bound comes from its size.
  p->consecutiveFunc = [](size_t i) {
    constexpr int32_t days[] = {3, 7, 14, 21, 28};
    return i < std::size(days) ? std::optional(ConsecutionItemView::Params{.day = days[i],
                                                                           .iconType = IconType::NORMAL,
                                                                           .iconDownloadPath = Diamond(),
                                                                           .iconQuantity = 12'500})
                               : std::nullopt;
  };
  // Days up to the 21st, the date set in timeFunc, count as rewarded. Each fifth day holds a card
  // instead of the normal icon: day 20 is a rewarded card with quantity 10, day 22 an unrewarded
  // normal item with 12,500.
  p->calendarFunc = [](int32_t day) {
    return CalendarItemView::Params{.isReward = day <= 21,
                                    .iconType = day % 5 ? IconType::NORMAL : IconType::CARD,
                                    .iconDownloadPath = Diamond(),
                                    .iconQuantity = day % 5 ? 12'500 : 10};
  };
  Open("Popup_Attendance", p, heard);
}

// Serves two entries of the table. Without a birthday the birthday field keeps its default, and
// the rest of the contents is the same for both.
void ShowPreview(const Heard& heard, bool isBirthday) {
  auto p = New<AttendanceRewardPopup::Params>(31012001);
  p->message = T(31023003);
  for (int i = 0; i < 3; i++)
    p->items.push_back({.state = CalendarItemView::STATE::Reward,
                        .iconType = IconType::NORMAL,
                        .iconDownloadPath = Diamond(),
                        .iconQuantity = 12'500});
  if (isBirthday)
    p->birthday = {.celebrationTxt = T(31063002),
                   .iconPath = Diamond(),
                   .dayTxt = "Aug 21",
                   .nameTxt = "Mina, Joon, Haneul, Seojun",
                   .rewardNameTxt = T(31063003)};
  Open("Popup_Attendance_Reward", p, heard);
}

void ShowSheet(const Heard& heard) {
  auto p = New<EventAttendancePopup::Params>(31012001);
  p->message = "Come every day of the festival and take your gift";
  p->bottomText = T(40103212);
  // Counted from the current time, so the event still has 20 days and 20 hours to run whenever the
  // popup is opened. A fixed date would pass one day.
  p->endTime = TimeControl::CurrentTime() + std::chrono::hours(500);
  p->isTodayLogin = [] { return false; };
  p->onGet = [](auto, auto) {};
  // Mixes the slot types in one sheet: indexes 0 to 9 get type 2, 10 and 11 type 1, and the other
  // 18 type 0. The index starts at zero but the text at one, so the first slot of type 0 is
  // labelled with day 13.
  for (int32_t day = 0; day < 30; day++)
    p->itemParam.push_back({.type = EventAttendanceSlot::ItemType(day < 10   ? 2
                                                                  : day < 12 ? 1
                                                                             : 0),
                            .headerIconPath = Diamond(),
                            .rewardText = "12,500",
                            .timeText = Text::Format(T(40103211), day + 1),
                            .completeText = T(40103213)});
  Open("Popup_Attendance_event", p, heard);
}

void ShowRun(const Heard& heard) {
  auto p = New<ComebackAttendancePopup::Params>(36012001);
  // The 3 of 7 here has to agree with the masks below, where day 3 is the one singled out.
  p->message = Text::Format(T(36013001), 3, 7);
  p->btnOkText.clear();
  p->useBtnX = false;
  p->backBtnLock = true;
  // Day 3 gets mask 1, the two days before it mask 2, and days 4 to 7 mask 0, so one picture holds
  // the three masks.
  for (int32_t day = 1; day <= 7; day++)
    p->items.push_back({.day = Text::Format(T(36013101), day),
                        .name = "10,000 rhythm points",
                        .iconPath = Diamond(),
                        .iconQuantity = 10'000,
                        .mask = ComebackItemView::MASK(day == 3  ? 1
                                                       : day < 3 ? 2
                                                                 : 0)});
  Open("Popup_Comeback_Attendance", p, heard);
}

void ShowPlaytime(const Heard& heard) {
  auto p = New<PlaytimePopup::Params>(31012001);
  p->message = "Sing on: every step brings a gift";
  p->btnOkText.clear();
  p->bottomText = T(40103209);
  p->todayCumulTimeTitleText = T(40103208);
  // The remainder walks through the statuses as 1, 2, 0, 1, 2, 0, so six steps show each of the
  // three twice. The minutes grow by 30 a step, from 30 to 180.
  for (int32_t step = 1; step <= 6; step++)
    p->items.push_back({.status = playtimeAttendanceItemView::STATUS(step % 3),
                        .stepText = Text::Format(T(40103214), step),
                        .minText = Text::Format(T(40103215), step * 30),
                        .productQuantity = "12,500",
                        .completeText = T(40103213),
                        .productImage = Diamond()});
  p->renew = [](auto) {};
  Open("Popup_Playtime", p, heard);
}

void ShowBoxes(const Heard& heard) {
  // The id only satisfies New; the next line replaces its text with the event's name, which is
  // also the title given in the table.
  auto p = New<CollectEventPopup::Params>(21700325);
  p->title = "Starfall";
  p->message = "Catch the stars of a song, and open a box for them";
  p->btnOkText.clear();
  p->endTime = TimeControl::CurrentTime() + std::chrono::hours(500);
  // A function, not a value, so the popup can ask again. Each call sets nextTime to three hours
  // from that moment, whereas endTime above is fixed once when the popup is opened.
  p->look = [] {
    return CollectEventPopup::Look{.ticketText = Text::Format(T(21700316), "Star"),
                                   .openText1 = T(21700317),
                                   .openText2 = T(21700318),
                                   .normalText = T(21700314),
                                   .premiumText = Text::Format(T(21700315), "2/3"),
                                   .remainedText = T(21700319),
                                   .doneText = "",
                                   .nextTime = TimeControl::CurrentTime() + std::chrono::hours(3),
                                   .iconPath = Diamond(),
                                   .bgPath = PopupGallery::Picture("event/boxes.png"),
                                   .totalTicket = 12'500,
                                   .normalTicket = 5,
                                   .premiumTicket = 120,
                                   .premiumDiamond = 1'200};
  };
  Open("Popup_Collect_Event", p, heard);
}

// Does without New because it wants neither a title nor an OK text; the table gives empty strings
// for both.
void ShowBox(const Heard& heard) {
  auto p = std::make_shared<CollectEventOpenPopup::Param>();
  p->boxType = CollectEventOpenPopup::BoxType::Premium;
  p->touchText = T(21700313);
  p->useBtnX = false;
  Open("Popup_CollectEvent_Open", p, heard);
}

// Sets texts but no cards, which is the case the entry "no card to choose" is there to show.
void ShowTicket(const Heard& heard) {
  auto p = New<EventSelectCardPopup::Params>(181471003);
  p->btnOkText.clear();
  p->laterButton = T(181471004);
  p->portraitOkText = T(21600000);
  Open("Popup_Event_Select", p, heard);
}

// The gallery receives a function instead of a finished list, so the entries come into being when
// PopupGallery calls it.
PopupGallery popups{[]() -> PopupGallery::Entries {
  // The same id that New uses for the button; the two have to change together. Titles and buttons
  // in the table may be text ids or literal strings.
  auto ok = 31014001;
  return {
      {"calendar",          ShowCalendar,                                  {"Custom/Popup_Attendance", 31012001, {}, ok}         },
      {"gifts of a day",
       [](Heard heard) { ShowPreview(heard, false); },
       {"Custom/Popup_Attendance_Reward", 31012001, {}, ok}                                                                      },
      {"birthday",          [](Heard heard) { ShowPreview(heard, true); }, {"Custom/Popup_Attendance_Reward", 31012001, {}, ok}  },
      {"sheet",             ShowSheet,                                     {"Custom/Popup_Attendance_event", 31012001, {}, ""}   },
      {"seven days",        ShowRun,                                       {"Custom/Popup_Comeback_Attendance", 36012001, {}, ""}},
      {"time played",       ShowPlaytime,                                  {"Custom/Popup_Playtime", 31012001, {}, ""}           },
      {"boxes for tickets", ShowBoxes,                                     {"Custom/Popup_Collect_Event", "Starfall", {}, ""}    },
      {"a box",             ShowBox,                                       {"Custom/Popup_CollectEvent_Open", "", {}, ""}        },
      {"no card to choose", ShowTicket,                                    {"Custom/Popup_Event_Select", 181471003, {}, ""}      },
  };
}};

}  // namespace
