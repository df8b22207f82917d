#pragma once
#include "app/ports/port.h"
#include "app/records/reward.h"
#include "content/types.h"

// Groups and artists that came with the game.
namespace Ports {

inline Port<void()> GroupControl_SetBuiltIn{"GroupControl_SetBuiltIn"};
inline Port<void()> ArtistControl_SetBuiltIn{"ArtistControl_SetBuiltIn"};

inline Port<bool(int32_t group)> CardControl_IsUnExposeGroup{"CardControl_IsUnExposeGroup"};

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
inline Port<void()> CardBookControl_ShareMyInfo{
    "CardBookControl_ShareMyInfo"};  // the book shows the player's own cards
inline Port<bool()> CardBookControl_IsNewMark{"CardBookControl_IsNewMark"};
inline Port<Shared<DownloadPath>(int32_t group)> GroupControl_EmblemImagePath{"GroupControl_EmblemImagePath"};
inline Port<void(ProvideList, std::function<void(int32_t result)>)> CardBookControl_RegistWithProvideList{
    "CardBookControl_RegistWithProvideList"};  // new cards get their place in the book

}  // namespace Ports
