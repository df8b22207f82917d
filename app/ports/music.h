#pragma once
#include "app/ports/port.h"

// Songs and their selection.
namespace Ports {

inline Port<void()> MusicControl_SetBuiltIn{"MusicControl_SetBuiltIn"};
inline Port<void()> SelectMusicScene_PlayPreview{"SelectMusicScene_PlayPreview"};
inline Port<void()> SelectMusicScene_StopPreview{"SelectMusicScene_StopPreview"};
inline Port<int32_t(int32_t music)> MusicControl_GroupOf{"MusicControl_GroupOf", -1};

}  // namespace Ports
