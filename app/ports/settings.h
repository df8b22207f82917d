#pragma once
#include "app/ports/port.h"

// Settings, help and notices.
namespace Ports {

// --- Settings.
inline Port<void(bool isForce, bool checkBoxActive, std::function<void()> closed)> SettingAssist_Open{
    "SettingAssist_Open"};
inline Port<bool()> Setting_IsLowQuality{"Setting_IsLowQuality"};  // plain graphics, for slow devices
inline Port<void(std::function<void()> completed)> ExitAssist_Open{"ExitAssist_Open"};

// --- Help.
enum class GuideType : int32_t { GamePlay, MyRecord = 11, WorldRecord };
inline Port<void(GuideType, std::function<void()> closed)> GuideAssist_Open{"GuideAssist_Open"};
inline Port<bool()> HelpControl_IsEnableHelp{"HelpControl_IsEnableHelp", true};
inline Port<void(int16_t code, std::function<void()> closed)> PopupHelpAssist_Open{"PopupHelpAssist_Open"};

// --- Notices.
inline Port<void()> ServerNoticeControl_StopServerNotice{"ServerNoticeControl_StopServerNotice"};
inline Port<void(bool isForce, bool checkBoxActive, std::function<void()> closed)> UpdateNoticeAssist_Open{
    "UpdateNoticeAssist_Open"};

}  // namespace Ports
