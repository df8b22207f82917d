/*
 * Runs the life of the game from tables of named steps. Open and Close walk through these tables,
 * so the order of the rows is the order of the work. Between them Update drives the network, the
 * sound, the files and the scene each frame. AppSuspend and AppResume form a pair around the time
 * in the background: the first notes the clock and quiets the sound, the second brings it back and
 * then either starts all over, waits for the server's time, or wakes the scene. Two flags,
 * isOpened and isPaused, keep each of these from running twice in a row.
 */
#include "app/system_control.h"

#include "app/background/video_control.h"
#include "app/debug_control.h"
#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/ports/carddata.h"
#include "app/ports/device.h"
#include "app/ports/events.h"
#include "app/ports/login.h"
#include "app/ports/music.h"
#include "app/ports/rhythm.h"
#include "app/ports/store.h"
#include "app/ports/themes.h"
#include "app/ports/wallet.h"
#include "app/restart.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/top_bar/top_view_control.h"
#include "content/bundles.h"
#include "content/loading/www_file.h"
#include "content/local_paths.h"
#include "content/start/asset_control.h"
#include "content/stored/housekeeping.h"
#include "content/stored/url_map.h"
#include "data/config.h"
#include "data/contents.h"
#include "data/ports.h"
#include "foundation/event_bus.h"
#include "foundation/uri.h"
#include "net/cipher.h"
#include "net/cipher_simple.h"
#include "net/client.h"
#include "net/guarded.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "net/version.h"

namespace {

using enum SCENE_TYPE;

bool isOpened = false;
bool isPaused = false;
int64_t suspendedAtMs = 0;  // by the device's clock

// The names under which the configuration reaches these fields. The values in the header are the
// defaults.
const ConfiguredSetting settings[] = {
    {"SystemControl.RestartDelay",  &SystemControl::RestartDelay },
    {"SystemControl.BaseSoundFile", &SystemControl::BaseSoundFile},
    {"SystemControl.SaveSoundFile", &SystemControl::SaveSoundFile},
    {"SystemControl.SaveNewsFile",  &SystemControl::SaveNewsFile },
};

bool IsScene(std::initializer_list<SCENE_TYPE> types) {
  return std::ranges::find(types, SceneControl::SceneId()) != types.end();
}

// One that fails is logged with its name, and the next one runs: the game opens with what it has.
struct Step {
  std::string_view name;
  void (*run)();
};
void Run(std::span<const Step> steps) {
  for (auto& step : steps) Guarded(step.name, step.run);
}

// --- The native libraries, and what reads files

void OpenVersionInfo() {
  // The older file is read only when the current one can't be loaded.
  if (!WWWFile::LoadVersionInfo()) WWWFile::LoadOldVersionFileAsync();
}

void StartAudio() {
  auto warn = [](const std::string& text) { DebugX::LogWarning(text); };
  Ports::MiniAudioCS_StartUp([](const std::string& text) { DebugX::Log(text); }, warn, warn);
}

std::string FolderUrl(const LocalPath& shipped, const LocalPath& copied) {
  // With an OBB the files are read from their copy, which has to be there by now: Startup::OnStart
  // waits for the copying before it opens the system.
  return MakeFileUrl::Rebuild((AssetControl::IsAndroidOBBPath() ? copied : shipped).Text(), true);
}
void CreateBgmPlayer() {
  Ports::BgmPlayer_Create(FolderUrl(AssetControl::PATH_BUILTIN_BGM, AssetControl::PATH_BUILTIN_OBBPATH_BGM));
}
void CreateSoundFx() {
  Ports::SoundFx_Create(FolderUrl(AssetControl::PATH_BUILTIN_SOUNDFX, AssetControl::PATH_BUILTIN_OBBPATH_SOUNDFX));
}

void OpenCharts() {
  // A negative code means failure. It is only logged, so the steps behind it still run.
  if (int32_t code = Ports::seq_open(2, 2, 2); code < 0) DebugX::LogError("seq.seq_open = {0}", code);
}

void SetFileLimits() {
  WWWFile::Capacity = 4096;
  // 128 times 1,048,576, which makes 134,217,728.
  WWWFile::MemoryCapacity = 128 << 20;
}

// The order counts: MiniAudioCS starts before BgmPlayer and SoundFx are created, and
// frameworkClosing takes the three down the other way round.
constexpr Step frameworkOpening[] = {
    {"ZVNative.Setup",          [] { Ports::ZVNative_Setup(); }    }, // the server cipher's key comes through it
    {"Cipher.open",             &Cipher::open                      },
    {"CipherSimple.open",       &CipherSimple::open                },
    {"WWWFile.LoadVersionInfo", &OpenVersionInfo                   },
    {"pthread_win.Setup",       [] { Ports::pthread_win_Setup(); } },
    {"MiniAudioCS.StartUp",     &StartAudio                        },
    {"BgmPlayer.Create",        &CreateBgmPlayer                   },
    {"SoundFx.Create",          &CreateSoundFx                     },
    {"seq_open",                &OpenCharts                        },
    {"SeqContext.OpenJni",      [] { Ports::SeqContext_OpenJni(); }},
    {"WWWFile.Capacity",        &SetFileLimits                     },
};

// The charts and both players go before the audio library, and that before the ciphers. A step
// that needs one of them has to stand above its row.
constexpr Step frameworkClosing[] = {
    {"WWWFile.Terminate",       &WWWFile::Terminate                 },
    {"WWWFile.SaveVersionInfo", &WWWFile::SaveVersionInfo           }, // else the next start fetches anew what came since
    {"SeqContext.CloseJni",     [] { Ports::SeqContext_CloseJni(); }},
    {"seq_close",               [] { Ports::seq_close(); }          },
    {"SoundFx.Destroy",         [] { Ports::SoundFx_Destroy(); }    },
    {"BgmPlayer.Destroy",       [] { Ports::BgmPlayer_Destroy(); }  },
    {"MiniAudioCS.StopAll",     [] { Ports::MiniAudioCS_StopAll(); }},
    {"MiniAudioCS.CleanUp",     [] { Ports::MiniAudioCS_CleanUp(); }},
    {"Cipher.close",            &Cipher::close                      },
    {"CipherSimple.close",      &CipherSimple::close                },
    {"Resources.unloadUnused",  &Resources::unloadUnused            },
};

// --- The game

void OpenVersions() {
  VersionControl::Open();
  // A copy, taken once VersionControl has opened. Before that there would be no version to take.
  WWWFile::Location::BuiltInVersion = VersionControl::VersionBuiltIn();
}

// True when the scene waits for the time. It can't while it opens under a failed request's notice, which holds the
// queue and itself waits for the scene: then the next one asks.
bool CheckTimeSync() {
  bool isUnderNotice = Client::isPaused() && SceneControl::IsSceneChanging();
  // Under such a notice the server isn't asked at all, and the false lets AppResume wake the scene
  // itself.
  return !isUnderNotice && NetworkControl::CheckTimeSync();
}

void OpenScenes() {
  SceneControl::Open();
  // Catches up on what had to wait while a play ran.
  SceneControl::SetChangingListener([] { CheckTimeSync(); });
}

// Without the object "Game", in a scene that is opened alone, there is neither.
void OpenTopView() {
  if (auto bar = TopViewControl::Instance()) bar->Open();
}
void SetTitleVideo() {
  if (auto video = VideoControl::Instance()) video->SetTitleVideoFromDefault();
}

// The framework opens in the middle, so that ciphers, file versions and sound are there before
// NetworkControl and SceneControl. VersionControl.Open comes after it because it writes into
// WWWFile. No step opens a scene; that is left to Start.
constexpr Step opening[] = {
    {"RewardedAdsScript.InitMediation",       [] { Ports::RewardedAdsScript_InitMediation(); }},
    {"TrackingControl.Open",                  [] { Ports::TrackingControl_Open(); }           },
    {"LocaleControl.Open",                    &LocaleControl::Open                            },
    {"ConfigControl.Open",                    &ConfigControl::Open                            },
    {"AssetSharedUrlMapControl.Open",         &AssetSharedUrlMapControl::Open                 },
    {"MusicControl.SetBuiltIn",               [] { Ports::MusicControl_SetBuiltIn(); }        },
    {"GroupControl.SetBuiltIn",               [] { Ports::GroupControl_SetBuiltIn(); }        },
    {"ArtistControl.SetBuiltIn",              [] { Ports::ArtistControl_SetBuiltIn(); }       },
    {"TopViewControl.Open",                   &OpenTopView                                    },
    {"VideoControl.SetTitleVideoFromDefault", &SetTitleVideo                                  },
    {"SystemControl.OpenFramework",           [] { Run(frameworkOpening); }                   },
    {"VersionControl.Open",                   &OpenVersions                                   },
    {"DebugControl.Open",                     &DebugControl::Open                             },
    {"VoiceControl.Open",                     [] { Ports::VoiceControl_Open(); }              },
    {"NetworkControl.Open",                   &NetworkControl::Open                           },
    {"ZVP.Open",                              [] { Ports::ZVP_Open(); }                       },
    {"SceneControl.Open",                     &OpenScenes                                     },
};

// What needn't stay on the device goes while the server's wish to have it fetched anew is still known.
void DeleteOldMedia() {
  // Songs are deleted only while the assets are open, the two live theme folders in any case.
  // Close calls this ahead of its steps, the first of which closes the assets.
  if (AssetControl::IsOpened()) AssetControl::DeleteMusicFile(AssetControl::PATH_FOLDER_SOUND);
  AssetControl::DeleteFileVideo(AssetControl::PATH_FOLDER_LIVETHEME_VIDEO);
  AssetControl::DeleteFileSound(AssetControl::PATH_FOLDER_LIVETHEME_SOUND);
}

// The game can be open while its assets aren't yet. Then there are just the storages to close.
void CloseAssets() { AssetControl::IsOpened() ? AssetControl::Close() : CloseAssetStorages(); }

// Assets and scenes go first, while the network and the framework beneath them still work. The
// play time is saved here too, for a game that is closed without having been suspended.
constexpr Step closing[] = {
    {"AssetControl.Close",           &CloseAssets                          },
    {"SceneControl.Close",           &SceneControl::Close                  },
    {"ZVP.Close",                    [] { Ports::ZVP_Close(); }            },
    {"NetworkControl.Close",         &NetworkControl::Close                },
    {"LocaleControl.Close",          &LocaleControl::Close                 },
    {"SystemControl.CloseFramework", [] { Run(frameworkClosing); }         },
    {"TrackingControl.Close",        [] { Ports::TrackingControl_Close(); }},
    {"VoiceControl.Close",           [] { Ports::VoiceControl_Close(); }   },
    {"PlaytimeAttendanceControl",    &SystemControl::SavePlayTime          },
    {"DebugControl.Close",           &DebugControl::Close                  },
};

// --- Background

// Where music may go on as it was: the sound device stays open.
bool IsSoundKept() {
  // SilenceSound and BringSoundBack both ask this, each at its own moment, so the answer may have
  // changed in between. Ingame isn't in the list: there the device is shut down.
  return Ports::StoreAssist_IsViewingStore() || Ports::LiveThemeAssist_IsViewingLiveTheme() ||
         !NetworkControl::IsDone() || IsScene({Entry, Title, SCENE_TYPE::AR, IngameLoading, MusicBattleLoading});
}

void SilenceSound() {
  if (IsSoundKept()) {
    if (Ports::LiveThemeAssist_IsViewingLiveTheme()) Ports::LiveThemeAssist_StopPlayingSound();
    Ports::BgmPlayer_PauseAll();
    return;
  }
  // Ahead of the check below, so the preview is stopped even when the sound device is already off.
  if (IsScene({SelectMusic, SelectMusicStar})) Ports::SelectMusicScene_StopPreview();
  if (!Ports::MiniAudioCS_IsActivate()) return;
  Ports::BgmPlayer_StopAll();
  Ports::MiniAudioCS_TerminateMina();
}

void BringSoundBack() {
  if (IsSoundKept()) return Ports::BgmPlayer_ResumeAll(false);
  // It may still be running, namely when the sound counted as kept on the way out and no longer
  // does.
  if (!Ports::MiniAudioCS_IsActivate()) Ports::MiniAudioCS_InitMina();
  // One branch at most runs, the first that fits: the preview of the song list, the store's sound,
  // or the saved music. In Ingame without a store nothing is played from here.
  if (IsScene({SelectMusic, SelectMusicStar}))
    Ports::SelectMusicScene_PlayPreview();
  else if (Ports::StoreAssist_HasInstance())
    Ports::StoreAssist_ResetAudio();
  else if (!IsScene({Ingame}))
    Ports::BgmPlayer_PlaySaveBgm(0.7);
}

}  // namespace

// --- Opening and closing

void SystemControl::Open() {
  // The game may still be open, since Startup leaves it so during a restart. At the first start
  // this returns at once.
  Close();
  // Set ahead of the steps, so that Close runs its whole list even after some of them failed.
  isOpened = true;
  Run(opening);
}

void SystemControl::Close() {
  if (!isOpened) return;
  Guarded("AssetControl.DeleteFile", &DeleteOldMedia);
  // Cleared ahead of the steps, so that a Close called from within one of them returns at once.
  isOpened = false;
  // Otherwise a place lost in the old login queue would restart the newly opened game at its next
  // resume.
  ForcedRestart = false;
  Run(closing);
}

bool SystemControl::IsOpened() { return isOpened; }
bool SystemControl::IsPaused() { return isPaused; }
void SystemControl::Start(SCENE_TYPE type) { SceneControl::OpenScene(type); }
void SystemControl::Quit() { EngineExtension::Quit(); }

void SystemControl::Reset() {
  // A second call while the first is still under way would tear down what the new start is
  // building.
  if (Restart::IsRestarting()) return;
  LoadingIndicator::Complete();
  TextKeyBuses::RemoveAll();
  Popup::CloseAll(true);
  Popup::SetIsActive(true);  // a play may have hidden them
  CustomAssetBundleManager::Destroy();
  Restart::Open();
}

// --- Each frame

void SystemControl::Update() {
  // Runs even while the game isn't open, unlike everything below.
  NetworkControl::Update();
  if (!isOpened) return;
  // One that throws ends the work of this frame only. If WWWFile::Update does, the scene misses
  // this update, and the next frame tries all of them again.
  try {
    Ports::MiniAudioCS_Update(Time::delta());
    // During the play itself neither files nor music player nor headphones are looked after here,
    // only the sound device and the scene.
    if (SceneControl::SceneId() != Ingame) {
      WWWFile::Update();
      Ports::BgmPlayer_Update();
      Ports::UserControl_UpdateHeadphone(false);
    }
    SceneControl::Update();
  } catch (const std::exception& error) {
    DebugX::LogWarning(error);
  }
  // Outside the try block, so the key still works in a frame whose update threw.
  if (Input::keyDown(Key::Back)) SceneControl::Back();
}

// --- To the background, and back

void SystemControl::AppSuspend() {
  SavePlayTime();
  // The same pause can arrive twice, from the engine and through Startup::OnMessage. The exchange
  // returns the old value, so what follows runs once until AppResume clears the flag.
  if (std::exchange(isPaused, true)) return;
  Ports::VoiceControl_StopSoundFx();
  // Whoever leaves the queue gives up the place: the pending login is cancelled here, and the flag
  // makes CheckRestart start over on the return.
  if (ForcedRestart && Ports::LoginControl_SequentialLoginID() != 0) Ports::LoginControl_SequentialLoginCancel();
  suspendedAtMs = Time::unixMs();
  SilenceSound();
  SceneControl::AppSuspend();
  Ports::TrackingControl_EndSession();
  // The system may end an app in the background without telling it, so this can be the last chance
  // to save.
  WWWFile::SaveVersionInfo();
}

void SystemControl::AppResume() {
  // A resume without a suspend before it, such as one at the start of the app, changes nothing.
  if (!std::exchange(isPaused, false)) return;
  BringSoundBack();
  if (Ports::BgmPlayer_IsBluetoothSync()) Ports::BgmPlayer_SetVolume(0);
  Ports::PushServiceControl_CheckAppOpenByNotification();
  // After a Reset the old scene is on its way out and must not be woken.
  if (CheckRestart()) return;
  if (CheckTimeSync()) return;  // it wakes the scene when the server has answered
  SceneControl::AppResume();
  Ports::TrackingControl_StartSession();
}

bool SystemControl::CheckRestart() {
  if (Restart::IsRestarting()) return false;  // the new first scene would sleep for ever
  // An ad or a sign-in can itself send the game to the background, and a restart would lose its
  // outcome.
  if (Ports::ADControl_CheckShowingAd() || Ports::GoogleSignInControl_IsOpened() || Ports::FacebookControl_IsOpened())
    return false;
  // These returns leave ForcedRestart as it is, so a restart that is due waits for a resume in
  // another scene.
  if (IsScene({Ingame, IngameLoading, MusicBattleLoading, SCENE_TYPE::MusicBattleResult, Title, Result})) return false;
  // A clock that was set back counts as well.
  double away = std::abs(double(Time::unixMs() - suspendedAtMs)) / 1000;
  // With a delay of 1200, 1200 seconds away are still fine and 1201 start over. Up to the delay
  // ForcedRestart decides, and asking clears it, so it counts once. Beyond the delay it isn't
  // asked, and Close clears it later.
  if (away <= RestartDelay && !std::exchange(ForcedRestart, false)) return false;
  Reset();
  return true;
}

void SystemControl::SavePlayTime() {
  Ports::PlaytimeAttendanceControl_SetupPlayTimePrefabs(Ports::PlaytimeAttendanceControl_CumulTimePref() +
                                                        Ports::PlaytimeAttendanceControl_CumulativeSec());
}

void SystemControl::OnAudioInterruptBegin() { OnAudioInterruptBeginCallback(); }
void SystemControl::OnAudioInterruptEnd() { OnAudioInterruptEndCallback(); }
