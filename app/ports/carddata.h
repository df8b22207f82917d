#pragma once
#include "app/ports/port.h"
#include "app/records/reward.h"
#include "content/types.h"

// What cards are, and the card book.
namespace Ports {

// --- The tables that came with the game.
inline Port<void()> GroupControl_SetBuiltIn{"GroupControl_SetBuiltIn"};
inline Port<void()> ArtistControl_SetBuiltIn{"ArtistControl_SetBuiltIn"};

// --- Groups.
inline Port<bool(int32_t group)> CardControl_IsUnExposeGroup{"CardControl_IsUnExposeGroup"};
inline Port<Shared<DownloadPath>(int32_t group)> GroupControl_EmblemImagePath{"GroupControl_EmblemImagePath"};

// --- The card book.
struct CardBookGroup {
  Shared<DownloadPath> EmblemImagePath;
  int32_t Grade = 0;       // as the player holds it
  bool IsGradeup = false;  // it rose, and the player hasn't heard of it
  Action ForgetGradeup;
  std::vector<CardBookGroup> SubGroupList{};
};
inline Port<std::vector<CardBookGroup>()> CardBookControl_MyGroups{"CardBookControl_MyGroups"};
inline Port<void(Ref<Object> item, Shared<DownloadPath> emblem, int32_t grade)> GradeUpView_Set{"GradeUpView_Set"};
inline Port<bool()> CardBookControl_IsNewMark{"CardBookControl_IsNewMark"};
// The book shows the player's own cards.
inline Port<void()> CardBookControl_ShareMyInfo{"CardBookControl_ShareMyInfo"};
// New cards get their place in the book.
inline Port<void(ProvideList, std::function<void(int32_t result)>)> CardBookControl_RegistWithProvideList{
    "CardBookControl_RegistWithProvideList"};

}  // namespace Ports
