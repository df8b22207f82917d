#pragma once
#include "app/ports/port.h"

// Live themes.
namespace Ports {

inline Port<bool()> LiveThemeAssist_IsViewingLiveTheme{"LiveThemeAssist_IsViewingLiveTheme"};
inline Port<void()> LiveThemeAssist_StopPlayingSound{"LiveThemeAssist_StopPlayingSound"};

}  // namespace Ports
