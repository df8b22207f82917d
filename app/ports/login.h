#pragma once
#include "app/ports/port.h"
#include "app/records/reward.h"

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

inline Port<void(std::function<void(bool isOk)>)> DateOfBirthAssist_Open{"DateOfBirthAssist_Open"};
inline Port<void(std::function<void(bool isOk)>)> SignUpAssist_Open{"SignUpAssist_Open"};
inline Port<void(std::function<void(int32_t result, std::optional<ProvideList>)>)> LoginControl_LoginAuto{
    "LoginControl_LoginAuto"};
inline Port<bool()> QuarvAccountControl_IsQuarvAccountJoinEventPopup{
    "QuarvAccountControl_IsQuarvAccountJoinEventPopup"};
inline Port<void(std::function<void(bool isOk)>)> QuarvAccountControl_RequestQuarvAccountReward{
    "QuarvAccountControl_RequestQuarvAccountReward"};

}  // namespace Ports
