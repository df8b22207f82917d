#pragma once
#include "app/ports/port.h"
#include "app/records/purchase.h"
#include "app/records/reward.h"
#include "net/records.h"

// Who plays, and what belongs to the player.
namespace Ports {

// --- Paid and free ones together; 0 while nobody is signed in.
inline Port<int32_t()> UserControl_Diamond{"UserControl_Diamond"}, UserControl_RhythmPoint{"UserControl_RhythmPoint"};
inline Port<int32_t()> UserControl_QuarvCoin{"UserControl_QuarvCoin"}, UserControl_Headphone{"UserControl_Headphone"};

// --- Headphones recharge with time, up to a limit.
inline Port<void(bool forced)> UserControl_UpdateHeadphone{"UserControl_UpdateHeadphone"};
inline Port<int32_t()> UserControl_MaxRechagableHeadphone{"UserControl_MaxRechagableHeadphone"};
inline Port<TimeSpan()> UserControl_HeadphoneRemainingTime{"UserControl_HeadphoneRemainingTime"};  // until the next one

// --- The player.
inline Port<int32_t()> UserControl_ProfileCode{"UserControl_ProfileCode", -1};
inline Port<int32_t()> UserControl_UserType{"UserControl_UserType"};
inline Port<void(std::function<void(bool isOk)>)> UserControl_UpdatePlayerInfo{"UserControl_UpdatePlayerInfo"};
inline Port<std::vector<MembershipReward>()> UserControl_GetMembershipRewards{"UserControl_GetMembershipRewards"};
inline Port<void(std::string product, int64_t ticks)> UserControl_SetLastTimeMembership{
    "UserControl_SetLastTimeMembership"};

// --- The mailbox.
inline Port<void(std::function<void(bool isOk)> closed)> MessageAssist_Open{"MessageAssist_Open"};
inline Port<bool()> MessageControl_IsOpened{"MessageControl_IsOpened"};
inline Port<bool()> MessageControl_IsNewMark{"MessageControl_IsNewMark"};
inline Port<void(bool)> MessageControl_SetIsNewMark{"MessageControl_SetIsNewMark"};
inline Port<bool()> MessageControl_IsOpenMessagePopup{"MessageControl_IsOpenMessagePopup"};  // it has been looked at
inline Port<void(bool isForce, std::function<void(int32_t result)>)> MessageControl_GetMessageList{
    "MessageControl_GetMessageList"};

// --- Rewards.
inline Port<ProvideList(std::vector<RecentProvide>)> ProvideControl_CreateList{"ProvideControl_CreateList"};
inline Port<void()> ProvideControl_Clear{"ProvideControl_Clear"};
inline Port<void(ProvideList, std::string tag, StoreBuyType)> ProvideControl_AddRewards{"ProvideControl_AddRewards"};
inline Port<void(ProvideParam, std::function<void(bool isUsed)>, std::string tag)> ProvideControl_Open{
    "ProvideControl_Open"};
inline Port<int32_t()> ProvideControl_DuplicateRewardQuantity{"ProvideControl_DuplicateRewardQuantity"};
inline Port<std::vector<std::string>()> ProvideControl_DuplicateRewardString{"ProvideControl_DuplicateRewardString"};

}  // namespace Ports
