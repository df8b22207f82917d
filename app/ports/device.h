#pragma once
#include "app/ports/port.h"
#include "net/enums.h"

// Sound, the device, and outside services.
namespace Ports {

// --- The program starts and ends.
inline Port<void()> RewardedAdsScript_InitMediation{"RewardedAdsScript_InitMediation"};
inline Port<void()> TrackingControl_Open{"TrackingControl_Open"}, TrackingControl_Close{"TrackingControl_Close"};
inline Port<void()> ZVNative_Setup{"ZVNative_Setup"};
inline Port<void()> pthread_win_Setup{"pthread_win_Setup"};
inline Port<void()> VoiceControl_Open{"VoiceControl_Open"}, VoiceControl_Close{"VoiceControl_Close"};

using LogSink = Delegate<void(const std::string&)>;
inline Port<void(LogSink information, LogSink warning, LogSink error)> MiniAudioCS_StartUp{"MiniAudioCS_StartUp"};
inline Port<void()> MiniAudioCS_StopAll{"MiniAudioCS_StopAll"}, MiniAudioCS_CleanUp{"MiniAudioCS_CleanUp"};
inline Port<void(std::string folderUrl)> BgmPlayer_Create{"BgmPlayer_Create"}, SoundFx_Create{"SoundFx_Create"};
inline Port<void(std::string name)> BgmPlayer_PlaySingle{"BgmPlayer_PlaySingle"};  // the music of a screen
inline Port<void()> BgmPlayer_Destroy{"BgmPlayer_Destroy"}, SoundFx_Destroy{"SoundFx_Destroy"};

// --- Each frame.
inline Port<void(double seconds)> MiniAudioCS_Update{"MiniAudioCS_Update"};
inline Port<void()> BgmPlayer_Update{"BgmPlayer_Update"};

// --- To the background, and back.
inline Port<void()> VoiceControl_StopSoundFx{"VoiceControl_StopSoundFx"};
inline Port<void()> BgmPlayer_PauseAll{"BgmPlayer_PauseAll"}, BgmPlayer_StopAll{"BgmPlayer_StopAll"};
inline Port<void(bool playRestart)> BgmPlayer_ResumeAll{"BgmPlayer_ResumeAll"};
inline Port<void(double volume)> BgmPlayer_PlaySaveBgm{"BgmPlayer_PlaySaveBgm"};
inline Port<bool()> BgmPlayer_IsBluetoothSync{"BgmPlayer_IsBluetoothSync"};
inline Port<void(double volume)> BgmPlayer_SetVolume{"BgmPlayer_SetVolume"};
inline Port<bool()> MiniAudioCS_IsActivate{"MiniAudioCS_IsActivate"};
inline Port<void()> MiniAudioCS_InitMina{"MiniAudioCS_InitMina"},
    MiniAudioCS_TerminateMina{"MiniAudioCS_TerminateMina"};
inline Port<void()> MiniAudioCS_Restore{"MiniAudioCS_Restore"};  // after an interruption
inline Port<void()> TrackingControl_StartSession{"TrackingControl_StartSession"};
inline Port<void()> TrackingControl_EndSession{"TrackingControl_EndSession"};
inline Port<void()> PushServiceControl_CheckAppOpenByNotification{"PushServiceControl_CheckAppOpenByNotification"};
inline Port<bool()> ADControl_CheckShowingAd{"ADControl_CheckShowingAd"};  // true once for each advertisement

// --- The page on display, if any, is asked first when the back key goes down.
inline Port<bool()> WebviewRoot_IsShow{"WebviewRoot_IsShow"}, WebviewRoot_CanGoBack{"WebviewRoot_CanGoBack"};
inline Port<void()> WebviewRoot_Back{"WebviewRoot_Back"}, WebviewRoot_Hide{"WebviewRoot_Hide"};

// --- Advertisements.
inline Port<bool(ADType)> ADControl_IsEnabled{"ADControl_IsEnabled"};  // one can be watched there now

inline Port<void(std::string type, std::function<void(bool)> closed)> ADAssist_OpenOfferwall{"ADAssist_OpenOfferwall"};
inline Port<void(std::string url, std::function<void()> hidden)> WebviewManager_Show{"WebviewManager_Show"};
inline Port<void(std::string url, std::function<void()> hidden)> WebviewManager_ShowWithoutURIEncoded{
    "WebviewManager_ShowWithoutURIEncoded"};

}  // namespace Ports
