#pragma once
#include "app/ports/port.h"
#include "app/records/reward.h"

// Signing in.
namespace Ports {

inline Port<void(std::function<void(int32_t result, std::optional<ProvideList>)>)> LoginControl_LoginAuto{
    "LoginControl_LoginAuto"};
inline Port<void(std::function<void(bool isOk)>)> SignUpAssist_Open{"SignUpAssist_Open"};
inline Port<void(std::function<void(bool isOk)>)> DateOfBirthAssist_Open{"DateOfBirthAssist_Open"};

// --- The queue of those who sign in: the player's ticket, 0 for none.
inline Port<int64_t()> LoginControl_SequentialLoginID{"LoginControl_SequentialLoginID"};
inline Port<void()> LoginControl_SequentialLoginCancel{"LoginControl_SequentialLoginCancel"};

// --- Pages of others, where somebody signs in just now.
inline Port<bool()> GoogleSignInControl_IsOpened{"GoogleSignInControl_IsOpened"};
inline Port<bool()> FacebookControl_IsOpened{"FacebookControl_IsOpened"};

// --- The maker's own accounts, and the gift for joining them.
inline Port<bool()> LoginControl_IsQuarvAccount{"LoginControl_IsQuarvAccount"};  // signed in with one
inline Port<bool()> QuarvAccountControl_GetEnableReward{"QuarvAccountControl_GetEnableReward"};
inline Port<bool()> QuarvAccountControl_IsQuarvAccountJoinEventPopup{
    "QuarvAccountControl_IsQuarvAccountJoinEventPopup"};
inline Port<void(std::function<void(bool isOk)>)> QuarvAccountControl_RequestQuarvAccountReward{
    "QuarvAccountControl_RequestQuarvAccountReward"};

}  // namespace Ports
