#pragma once
#include "app/popups/notices/notice.h"

// The popups of the maker's account.
namespace ViewControl {

void OpenQuarvAccountEvent(Answer = {});  // its advertisement; false when there is none now
void OpenQuarvAccountJoinComplete(Done = {});

}  // namespace ViewControl
