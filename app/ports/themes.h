#pragma once
#include "app/ports/port.h"

// Live themes.
namespace Ports {

inline Port<bool()> LiveThemeAssist_IsViewingLiveTheme{"LiveThemeAssist_IsViewingLiveTheme"};
inline Port<void()> LiveThemeAssist_StopPlayingSound{"LiveThemeAssist_StopPlayingSound"};
inline Port<bool()> LiveThemeControl_IsLiveThemeOpen{"LiveThemeControl_IsLiveThemeOpen"};  // there are live themes
inline Port<bool()> LiveThemeControl_IsNew{"LiveThemeControl_IsNew"};

}  // namespace Ports
