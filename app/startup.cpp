/*
 * Ties the engine's events to SystemControl. On creation the component becomes the current
 * instance and puts the registered parts on its object. Its first frame starts a task that loads
 * the bundles, readies the files on the device, and then opens the system and the first scene.
 * Frames are passed on by the current instance alone, while a pause or a quit is passed on by
 * whichever component gets it.
 */
#include "app/startup.h"

#include "app/background/video_control.h"
#include "app/ports/device.h"
#include "app/restart.h"
#include "app/scenes/scene_control.h"
#include "app/system_control.h"
#include "content/bundles.h"
#include "content/local_paths.h"
#include "content/start/asset_control.h"
#include "content/stored/folder_names.h"
#include "content/stored/housekeeping.h"
#include "content/stored/version_index.h"
#include "foundation/uri.h"
#include "net/network_control.h"

COMPONENT(Startup)

static Ref<Startup> instance;

// A static inside the function is made at its first use. The parts of other .cpp files arrive
// while statics are still being set up, in an order that isn't fixed between files.
static std::vector<Startup::Part>& Parts() {  // filled before main
  static std::vector<Startup::Part> parts;
  return parts;
}
void Startup::AddPart(Part part) { Parts().push_back(part); }

Ref<Startup> Startup::Instance() { return instance; }

void Startup::whenCreated() {
  Super::whenCreated();
  object()->keepAcrossScenes();
  // A disabled one is kept across scenes too, but neither becomes the instance nor gets the parts.
  if (!enabled()) return;
  instance = this;
  AssetControl::SetReturnTitle(false);
  if (MainUICamera) EngineExtension::ForceAwake(MainUICamera);
  for (auto add : Parts()) add(*object());
}

void Startup::whenFirstFrame() {
  Super::whenFirstFrame();
  startTask(OnStart());
}

void Startup::eachFrame() {
  Super::eachFrame();
  if (instance == this) SystemControl::Update();
}

void Startup::whenDestroyed() {
  // While a restart runs, nothing is closed here: SystemControl::Open begins by closing what is
  // still open.
  if (instance == this && !Restart::IsRestarting()) {
    instance = nullptr;
    SystemControl::Close();
  }
  Super::whenDestroyed();
}

void Startup::whenPaused(bool isPaused) {
  Super::whenPaused(isPaused);
  isPaused ? SystemControl::AppSuspend() : SystemControl::AppResume();
}

void Startup::whenQuit() {
  SystemControl::SavePlayTime();
  WWWFile::SaveVersionInfo();
  Restart::Abandon();
  Super::whenQuit();
}

Task Startup::OnStart() {
  co_await CustomAssetBundleManager::OnStart();
  co_await CustomAssetBundleManager::OnLoadAssetBundles(DeliveryMode::InstallTime);
  if (AssetControl::IsAndroidOBBPath()) {
    co_await answered<>([](auto done) {
      AssetControl::CopyToPersistentDataPathFromStreamingAsset(AssetPathControl::STREAMING_ASSET_RESOURCE,
                                                               [done](auto) { done(); });
    });
  } else if (std::string folder = Paths::persistent(); ChangeFolderName::CheckRootFolderName(folder, true)) {
    ChangeFolderName::RecursiveChangeFolderName(folder, true);
  }
  if (auto video = VideoControl::Instance()) video->StartVideoPlayer();
  // Must come before Start: it closes whatever is open, scenes included, and then opens
  // SceneControl, which Start needs.
  SystemControl::Open();
  SystemControl::Start(StartSceneType);
}

void Startup::SetDragThreshold(bool isSelectMusicScene) {
  Pointers::dragThreshold = isSelectMusicScene ? SelectMusicDragVal : DragVal;
}

void Startup::OnMessage(const std::string& msg) try {
  auto keys = UriQuery::ExtractKeyValues(msg);
  // Any value but "true" counts as a resume, and a message without the key does nothing.
  if (auto onPause = keys.Find("onPause")) whenPaused(*onPause == "true");
} catch (const std::exception& error) {
  DebugX::LogWarning("STARTUP_ONMESSAGE_EXCEPT:{0}", error);
}

void Startup::OnAudioInterruptBegin_ios() { SystemControl::OnAudioInterruptBegin(); }
void Startup::OnAudioInterruptEnd_ios() {
  Ports::MiniAudioCS_Restore();
  SystemControl::OnAudioInterruptEnd();
}

void Startup::Close() {
  SceneControl::Close();
  AssetControl::Close();
  NetworkControl::Close();
  SystemControl::Close();
}
