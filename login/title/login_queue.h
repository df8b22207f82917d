#pragma once
#include "login/login_control.h"

// The queue in front of the server: it gives a ticket and a time to wait.
namespace LoginControl {

inline int32_t sequentialLoginPopupSkipTime = 3;   // seconds: shorter waits need no popup
inline int32_t sequentialLoginMaxWaitTime = 1800;  // seconds: longer ones are refused

void SequentialLogin(std::function<void(bool isOk)>);  // false: it takes nobody now
void SequentialLoginCancel();                          // leaves it
int64_t SequentialLoginID();                           // the ticket, 0 for none

}  // namespace LoginControl
