#pragma once
#include "app/ports/port.h"

// Signing in.
namespace Ports {

inline Port<int64_t()> LoginControl_SequentialLoginID{
    "LoginControl_SequentialLoginID"};  // ticket of the queue; 0: none
inline Port<void()> LoginControl_SequentialLoginCancel{"LoginControl_SequentialLoginCancel"};
inline Port<bool()> GoogleSignInControl_IsOpened{"GoogleSignInControl_IsOpened"};
inline Port<bool()> FacebookControl_IsOpened{"FacebookControl_IsOpened"};

inline Port<bool()> LoginControl_IsQuarvAccount{"LoginControl_IsQuarvAccount"};  // signed in with the maker's account
inline Port<bool()> QuarvAccountControl_GetEnableReward{
    "QuarvAccountControl_GetEnableReward"};  // a gift for that waits

}  // namespace Ports
