#pragma once
#include "engine/std.h"

// Short texts to read while something loads. They come in random order, and none comes twice before all were shown.
namespace ViewControl {

std::string GetLoadingTip();               // of the Vimbrel league while it is played
std::string GetLoadingTip(int32_t count);  // one of the first
std::string GetMusicBattleLoadingTip();
std::string GetSelectMemberLoadingTip();

// Seconds that each stays. The device remembers them.
float LoadingTipTerm();
void SetLoadingTipTerm(float);
float SelectMemberLoadingTipTerm();
void SetSelectMemberLoadingTipTerm(float);

// How many there are. The configuration changes them.
inline int32_t LoadingTipCount = 16;
inline int32_t LoadingTipStarCount = 5;  // of the Vimbrel league
inline int32_t LoadingTipMusicBattleCount = 5;
inline int32_t SelectMemberLoadingTipCount = 2;

}  // namespace ViewControl
