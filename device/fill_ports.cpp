#include "app/ports/device.h"
#include "content/ports.h"
#include "device/ads/ad_assist.h"
#include "device/ads/ad_control.h"
#include "device/audio/bgm_player.h"
#include "device/audio/sound_fx.h"
#include "device/audio/voice_control.h"
#include "device/platform/platform.h"
#include "device/platform/system_bridge.h"
#include "device/push/push_service_control.h"
#include "device/tracking/tracking_control.h"
#include "device/web/webview_root.h"
#include "ui/ports.h"

static void SetUpBridge() {
  ZVNative::Setup();
  NetPorts::CopyStringManaged = &SystemBridgeCS::CopyStringManaged;
  NetPorts::BundleVersionCode = &SystemBridgeCS::BundleVersionCode;
}

static const bool isFilled = [] {
  using namespace Ports;
  MiniAudioCS_StartUp = &MiniAudioCS::StartUp;
  MiniAudioCS_StopAll = [] { MiniAudioCS::StopAll(); };
  MiniAudioCS_CleanUp = &MiniAudioCS::CleanUp;
  MiniAudioCS_Update = [](double seconds) { MiniAudioCS::Update(float(seconds)); };
  MiniAudioCS_IsActivate = &MiniAudioCS::IsActivate;
  MiniAudioCS_InitMina = [] { MiniAudioCS::InitMina(); };
  MiniAudioCS_TerminateMina = &MiniAudioCS::TerminateMina;
  MiniAudioCS_Restore = &MiniAudioCS::Restore;

  BgmPlayer_Create = &BgmPlayer::Create;
  BgmPlayer_PlaySingle = [](const std::string& name) { BgmPlayer::PlaySingle(name); };
  BgmPlayer_Destroy = &BgmPlayer::Destroy;
  BgmPlayer_Update = &BgmPlayer::Update;
  BgmPlayer_PauseAll = &BgmPlayer::PauseAll;
  BgmPlayer_StopAll = &BgmPlayer::StopAll;
  BgmPlayer_ResumeAll = &BgmPlayer::ResumeAll;
  BgmPlayer_PlaySaveBgm = [](double volume) { BgmPlayer::PlaySaveBgm(float(volume)); };
  BgmPlayer_SetVolume = &BgmPlayer::SetVolume;
  BgmPlayer_IsBluetoothSync = [] { return BgmPlayer::IsBluetoothSync; };

  SoundFx_Create = &SoundFx::Create;
  SoundFx_Destroy = &SoundFx::Destroy;
  UIPorts::PlaySound = [](const std::string& file) { SoundFx::Play(file); };

  VoiceControl_Open = &VoiceControl::Open;
  VoiceControl_Close = &VoiceControl::Close;
  VoiceControl_StopSoundFx = &VoiceControl::StopSoundFx;

  ZVNative_Setup = &SetUpBridge;
  pthread_win_Setup = [] {};  // threads need no help here
  NetPorts::SDKInt = &PermissionsManager::SDKInt;
  NetPorts::IsPermissionGranted = [](NetPorts::AndroidPermission permission) {
    return PermissionsManager::IsPermissionGranted(permission);
  };
  NetPorts::RequestPermission = [](NetPorts::AndroidPermission permission,
                                   std::function<void(NetPorts::PermissionAnswer)> answer) {
    PermissionsManager::RequestPermission(permission, std::move(answer));
  };
  NetPorts::GotoAppSettings = [] { AndroidMenuMover::GotoMenu(AndroidMenuMover::APPLICATION_DETAILS_SETTINGS); };
  ContentPorts::GetNetworkType = [] { return ContentPorts::NetworkType(NetworkStatusCheck::GetNetworkType()); };

  TrackingControl_Open = &TrackingControl::Open;
  TrackingControl_Close = &TrackingControl::Close;
  TrackingControl_StartSession = &TrackingControl::StartSession;
  TrackingControl_EndSession = &TrackingControl::EndSession;
  PushServiceControl_CheckAppOpenByNotification = &PushServiceControl::CheckAppOpenByNotification;

  RewardedAdsScript_InitMediation = [] {
    if (ThisDevice::IsPhone()) RewardedAdsScript::InitMediation();
  };
  ADControl_IsEnabled = &ADControl::IsEnabled;
  ADControl_CheckShowingAd = &ADControl::CheckShowingAd;
  ADAssist_OpenOfferwall = [](const std::string& type, auto closed) {
    ADAssist::Open(ADType::Offerwall, type.empty() ? 0 : ADAssist::ParseOfferwallType(type), std::move(closed));
  };

  WebviewManager_Show = &WebviewManager::Show;
  WebviewManager_ShowWithoutURIEncoded = &WebviewManager::ShowWithoutURIEncoded;
  NetPorts::ShowWebview = &WebviewManager::Show;
  WebviewRoot_IsShow = [] { return WebviewRoot::Instance() && WebviewRoot::Instance()->IsShow(); };
  WebviewRoot_CanGoBack = [] { return WebviewRoot::Instance() && WebviewRoot::Instance()->CanGoBack(); };
  WebviewRoot_Back = [] { WebviewRoot::Instance()->Back(); };
  WebviewRoot_Hide = [] { WebviewRoot::Instance()->Hide(); };
  return true;
}();
