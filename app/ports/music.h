#pragma once
#include "app/ports/port.h"

// Songs and their selection.
namespace Ports {

inline Port<void()> MusicControl_SetBuiltIn{"MusicControl_SetBuiltIn"};
inline Port<void()> SelectMusicScene_PlayPreview{"SelectMusicScene_PlayPreview"};
inline Port<void()> SelectMusicScene_StopPreview{"SelectMusicScene_StopPreview"};

}  // namespace Ports
