#pragma once
#include "app/popups/notices/notice.h"

// What the calendar and the sheets tell alike.
namespace AttendanceNotices {

void FillTexts(PopupParams&);       // icon, title and OK of their popups
Task ShowRewards(std::string tag);  // of those that ProvideControl has, and then that they were received
answered<> AlreadyTaken();
answered<> NotThere();  // it has ended, or isn't there yet
void TellFailure();     // the game begins anew

}  // namespace AttendanceNotices
