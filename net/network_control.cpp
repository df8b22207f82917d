/*
 * Brings the game's connection up and answers questions about it afterwards. Open() starts the
 * coroutine OnOpen(), which fetches the manifest, compares the player's address with the testers'
 * and then either ends at a maintenance or an update, or asks for the server's clock and the
 * permissions. The callbacks of these steps write their outcome into the file-wide opening, which
 * the coroutine polls each frame and the accessors read. Each start has its own signal, by which a
 * late answer is told from a current one. The remaining functions pass on manifest values and
 * preferences, or correct a clock that has drifted.
 */
#include "net/network_control.h"

#include "foundation/task_manager.h"
#include "net/client.h"
#include "net/commands/platform.h"
#include "net/error_router.h"
#include "net/key_vault.h"
#include "net/manifest.h"
#include "net/response_code.h"
#include "net/server_set.h"
#include "net/time_control.h"
#include "net/version.h"

namespace {

using AndroidPermission = NetPorts::AndroidPermission;
using Signal = std::shared_ptr<CancellableSignal>;

// The limit for the whole start, not for a step: OnOpen() passes the same beginning to each of its
// waits, so time spent in popups counts too.
constexpr double OpenWaitTime = 30;
constexpr const char* localServer = "http://127.0.0.1:8080";  // in all settings and content; it may run elsewhere
constexpr const char* webPages = "https://pages.test/";       // which it also has
// Compared with NetPorts::SceneId() in CheckTimeSync(), so the numbers have to agree with the
// scenes' own.
enum SCENE_TYPE : int32_t { Entry = 1, IngameLoading = 10, Ingame = 11, MusicBattleLoading = 14 };

// What belongs to one start. Close() resets it as a whole, so a new member needs no clean-up of
// its own.
struct Opening {
  bool isOpened = false, isMaintenanceChecked = false, isDone = false;
  NetworkControl::STATE state = NetworkControl::None;
  NetworkControl::SERVER_STATE serverState = NetworkControl::Unknwon;
  bool needUpdateTimeControl = false;
  std::optional<TaskHandle> task;
  Signal signal;
} opening;

// These lie outside Opening and outlive Close(). The two error values are those of the last
// failure and mean something only together with the server state.
int32_t serverStateErrCode = 0;
std::string serverStateErrHttpStatus;
bool checkDownloadable = false;

// --- The manifest.

std::string ManifestAddress() {
  auto& servers = KeyVault::ServerSettingInfo();
  return KeyVault::NetworkControlInfo().GetManifestURL(servers.IsRealServer(VersionControl::ServerType()),
                                                       VersionControl::ServerCode(), VersionControl::VersionString(),
                                                       Time::unixMs());
}

// Each outcome has to leave the endpoint non-empty, because OnOpen() waits for just that. Hence
// the words "error" and "except" where there is no address; CheckServerStatus() recognises the
// first.
void OnManifest(const NetPorts::LoadedText& manifest) {
  if (!manifest.isSucceed) {
    DebugX::LogWarning("The server's manifest can't be had: {0}", manifest.error);
    Client::endpoint = "error";
    opening.state = NetworkControl::CheckServerUrlFailed;
    return;
  }
  try {
    if (ServerManifest::Read(manifest.text) == ServerManifest::Advice::UpdateApp)
      opening.state = NetworkControl::NeedsAppUpdate;
  } catch (const std::exception& error) {
    DebugX::LogWarning("The server's manifest is unreadable: {0}", error);
    Client::endpoint = "except";
    opening.state = NetworkControl::CheckServerUrlExcept;
  }
}

void SetManifest() {
  NetPorts::LoadText(ManifestAddress(), [signal = opening.signal](const NetPorts::LoadedText& manifest) {
    if (signal == opening.signal) OnManifest(manifest);  // else the answer belongs to an earlier start
  });
}

// A developer's choice takes the place of the build's own server.
void UseChosenServer() {
  // The redirection has to come first, as ManifestAddress() asks VersionControl for the server.
  VersionControl::RedirectServer(ServerSetManager::serverValue());
  SetManifest();
}

void CheckServerUrl() {
  // OnOpen() takes a non-empty endpoint as the sign that this step is over, so one left from an
  // earlier start would let it go on without a manifest.
  Client::endpoint.clear();
  if (!VersionControl::IsSelectableServer()) return SetManifest();
  // -1 means that no server has been chosen yet; then the popup asks, and Init() is given
  // UseChosenServer to continue with.
  if (ServerSetManager::serverValue() != -1) return UseChosenServer();
  NetPorts::OpenSeverPopup([](const NetPorts::ChosenServer& chosen) {
    ServerSetManager::Init(chosen.code, chosen.apiUrl, chosen.rankingUrl,
                           {chosen.useRankingUrl, chosen.useMaintenancePort}, UseChosenServer);
  });
}

// --- The tester's address, the clock, the permissions.

void GetClientIP(std::function<void()> callback) {
  // Without testers there is nothing to compare, so the callback runs at once, before this
  // function returns.
  if (ServerManifest::Current().testerIps.empty()) return callback();
  auto onAnswer = [callback = std::move(callback)](const Handle& reply, const std::string& address) {
    auto& manifest = ServerManifest::Current();
    bool isTester = std::ranges::count(manifest.testerIps, address) > 0;
    // Clearing the address is what lets a tester past: OnOpen() and CheckServerStatus() both take
    // an empty one as no maintenance. A failed request changes nothing, but the callback still
    // runs so that the start goes on.
    if (reply->isSucceed() && isTester) manifest.maintenanceUrl.clear();
    callback();
  };
  Platform::getClientIP(onAnswer)->setTimer(15, -1)->setExternalOption(ApiExceptControl::FLAG_IGNORE);
}

void OnServerStatus(const Handle& clock) {
  opening.state = clock->isSucceed() ? NetworkControl::Complete : NetworkControl::CheckServerStatusFailed;
  if (clock->isSucceed()) {
    opening.serverState = NetworkControl::Online;
    return;
  }
  if (clock->isCanceled() || !clock->isFailed()) return;  // nothing is known; the start runs into its limit
  DebugX::LogWarning("ERROR:{0}", clock);
  serverStateErrCode = clock->code();
  // Timeouts and HTTP failures are sorted out first; only what remains is judged by its response
  // code.
  if (clock->status == NetworkHandler::FailedTimeout) {
    opening.serverState = NetworkControl::TimeOut;
  } else if (clock->status == NetworkHandler::FailedHttp) {
    serverStateErrHttpStatus = clock->httpErrorStatus;
    opening.serverState = NetworkControl::Failed;
  } else if (clock->code() == ResponseCode::CLIENT_UPDATED) {
    opening.serverState = NetworkControl::Updated;
  } else {
    opening.serverState =
        clock->code() == ResponseCode::MAINTENANCE ? NetworkControl::Maintenance : NetworkControl::Error;
  }
}

Task ResetSoon() {
  co_await seconds(0.5);  // until the settings page has opened
  NetPorts::Reset();
}

void OnPermissionDenied() {
  NetPorts::CompleteLoading();
  auto& text = NetPorts::GetString_DeviceLanguage;
  NetPorts::OpenForemostPopup({text(120803000), text(120803001), text(120803010), text(120803011), text(120803012)},
                              [](bool isOk) {
                                // OK quits the game. The other answer opens the app's settings and
                                // starts anew shortly after, so that the permissions are checked
                                // again.
                                if (isOk) return NetPorts::Quit();
                                NetPorts::GotoAppSettings();
                                CoroutineTaskManager::AddTask(ResetSoon());
                              });
}

std::vector<AndroidPermission> NeededPermissions() {
  using enum AndroidPermission;
  // From API level 33 on, Android has separate permissions for reading images, video and audio.
  if (NetPorts::SDKInt() > 32) return {READ_PHONE_STATE, READ_MEDIA_IMAGES, READ_MEDIA_VIDEO, READ_MEDIA_AUDIO};
  return {READ_PHONE_STATE, WRITE_EXTERNAL_STORAGE};
}

// Asks for what isn't granted yet; a refusal is the end.
Task AskForPermissions(Signal signal, Handle clock) {
  using NetPorts::PermissionAnswer;
  // The inner loop stays with one permission until it is granted. AskAgain explains the reason in
  // a popup and then asks once more; any other refusal leaves the coroutine.
  for (auto permission : NeededPermissions())
    while (!NetPorts::IsPermissionGranted(permission)) {
      auto answer =
          co_await answered<PermissionAnswer>([&](auto done) { NetPorts::RequestPermission(permission, done); });
      // The dialog may stay open for long. If Close() or another start came meanwhile,
      // opening.signal is a different one and this coroutine must not touch the new state.
      if (signal != opening.signal) co_return;
      if (answer == PermissionAnswer::Granted) break;
      if (answer == PermissionAnswer::Denied) OnPermissionDenied();
      // Leaving here skips OnServerStatus(), so the server state stays unknown and the start
      // doesn't complete.
      if (answer != PermissionAnswer::AskAgain) co_return;

      NetPorts::SetEnableBackButton(true);
      co_await answered<bool>([&](auto done) { NetPorts::PermissionUpdatePopup(permission, done); });
      NetPorts::SetEnableBackButton(false);
      if (signal != opening.signal) co_return;
    }
  // The clock's answer was there before the first question, but it is evaluated only now, which
  // keeps OnOpen() waiting until the permissions are granted.
  OnServerStatus(clock);
}

void CheckServerStatus() {
  // Without a manifest there is no server to ask, so the failure is reported at once, with a text
  // in place of an HTTP status.
  if (Client::endpoint == "error") {
    opening.serverState = NetworkControl::Failed;
    serverStateErrHttpStatus = "vc not found";
    return;
  }
  // OnOpen() waits for this value to change, so it has to be set before the request goes out.
  opening.serverState = NetworkControl::Unknwon;
  TimeControl::Open([signal = opening.signal](const Handle& clock) {
    if (NetworkControl::MaintenanceUrl().empty())
      CoroutineTaskManager::AddTask(AskForPermissions(signal, clock));
    else
      opening.serverState = NetworkControl::Maintenance;
  });
}

// --- The start.

// Waits for the next step of the start; after too long a time the player may retry.
Task Await(Signal signal, double began, bool (*condition)()) {
  // The condition is a plain function pointer, so its lambda can't capture and looks at file-wide
  // state. When the time is up the signal is cancelled and the coroutine ends normally; the caller
  // therefore has to check the signal after each wait.
  while (!condition()) {
    if (Time::real() - began >= OpenWaitTime) {
      CancellableSignal::Cancel(signal);
      NetPorts::OpenNetworkNotConnectedPopup_OneBtn_Retry([](bool) { NetPorts::Reset(); });
      co_return;
    }
    co_await nextFrame();
  }
}

Task OnOpen(Signal signal) {
  double began = Time::real();
  opening.state = NetworkControl::CheckServerUrl;
  CheckServerUrl();
  co_await Await(signal, began, [] { return !Client::endpoint.empty(); });
  if (CancellableSignal::IsCanceled(signal)) co_return;

  // Has to be remembered here, because the callback below overwrites the state with CheckClientIP.
  bool isOutdated = opening.state == NetworkControl::NeedsAppUpdate;
  GetClientIP([signal] {
    if (signal == opening.signal) opening.state = NetworkControl::CheckClientIP;
  });
  co_await Await(signal, began, [] { return opening.state == NetworkControl::CheckClientIP; });
  if (CancellableSignal::IsCanceled(signal)) co_return;

  // Read only after the address check, which may have cleared it for a tester. If there is both a
  // maintenance and an outdated app, the maintenance is shown.
  bool isMaintained = !NetworkControl::MaintenanceUrl().empty();
  if (isMaintained || isOutdated) {
    opening.state = isMaintained ? NetworkControl::MaintenanceWebview : NetworkControl::NeedsAppUpdate;
    // isDone stays false on this path: the maintenance question is settled, but the server hasn't
    // been asked.
    opening.isMaintenanceChecked = true;
    co_return;
  }

  opening.state = NetworkControl::CheckServerStatus;
  CheckServerStatus();
  co_await Await(signal, began, [] { return opening.serverState != NetworkControl::Unknwon; });
  if (CancellableSignal::IsCanceled(signal)) co_return;
  // Done means that the steps have run, not that they succeeded; a failed server gets here as
  // well, and ServerState() tells them apart.
  opening.isDone = opening.isMaintenanceChecked = true;
}

// The address is taken by value because the coroutine outlives the temporary string it is called
// with. The page is fetched once beforehand, so that a popup can take its place if it doesn't
// load; both ways end in quitting.
Task ShowMaintenance(std::string url) {
  auto page = WebRequest::send({.url = url, .timeout = 20});
  co_await finished(page);
  if (page->failure() == WebRequest::None)
    NetPorts::ShowWebview(url, [] { NetPorts::Quit(); });
  else
    NetPorts::OpenServerMainternancePopup([](bool) { NetPorts::Quit(); });
}

// Keys of stored preferences. Changing one would lose what players have stored under it.
constexpr std::string_view regionKey = "flwjswjdqh", offerwallKey = "offerwallfirstlogin";

}  // namespace

std::string_view NetworkControl::NameOf(STATE state) {
  // Indexed by the state's number, so the names must keep the order of STATE, and a new state
  // needs its name at the same place.
  constexpr std::string_view names[] = {"None",
                                        "CheckServerUrl",
                                        "CheckServerUrlFailed",
                                        "CheckServerUrlExcept",
                                        "CheckServerStatus",
                                        "CheckServerStatusFailed",
                                        "CheckClientIP",
                                        "MaintenanceWebview",
                                        "NeedsAppUpdate",
                                        "Complete"};
  return names[state];
}

void NetworkControl::Open() {
  // Makes Open() usable as a restart: whatever an earlier start left is stopped before anything is
  // set up.
  Close();
  if (auto address = setting("server.address"); !address.empty()) {
    // The fixed local addresses are redirected before the first request. The pages get their own
    // path below the same server.
    mapAddress(localServer, address);
    mapAddress(webPages, address + "/pages/");
  }
  opening.isOpened = true;
  Client::stopAll();
  Client::pause(false);
  NetworkHandler::updateDisposeEnabled = true;
  NetPorts::OpenLogin();
  ApiExceptControl::Open();
  // Must exist before the task does, since OnOpen() and its callbacks compare their copy with this
  // one.
  opening.signal = std::make_shared<CancellableSignal>();
  opening.task = CoroutineTaskManager::AddTask(OnOpen(opening.signal));
}

void NetworkControl::Close() {
  if (!opening.isOpened) return;
  CoroutineTaskManager::RemoveTask(opening.task);
  TimeControl::Close();
  NetPorts::CloseUser();
  ApiExceptControl::Close();
  // Only after the task has been removed, as its handle is kept in here. It also drops the signal,
  // so a late answer no longer matches.
  opening = {};
  Client::stopAll();
}

bool NetworkControl::IsOpened() { return opening.isOpened; }
void NetworkControl::Update() { NetworkHandler::updateDispose(); }

NetworkControl::STATE NetworkControl::State() { return opening.state; }
bool NetworkControl::IsMaintenanceChecked() { return opening.isMaintenanceChecked; }
bool NetworkControl::IsDone() { return opening.isDone; }
NetworkControl::SERVER_STATE NetworkControl::ServerState() { return opening.serverState; }
int32_t NetworkControl::ServerStateErrCode() { return serverStateErrCode; }
std::string NetworkControl::ServerStateErrHttpStatus() { return serverStateErrHttpStatus; }

// This and the next accessors return what the last manifest gave, or the defaults if none has been
// read. This one may also have been cleared for a tester.
std::string NetworkControl::MaintenanceUrl() { return ServerManifest::Current().maintenanceUrl; }
std::string NetworkControl::ProbabilityUrl() { return ServerManifest::Current().probabilityUrl; }
std::string NetworkControl::OfferwallSuffix() { return ServerManifest::Current().offerwallSuffix; }
std::string NetworkControl::TitleBackgroundUrl() { return ServerManifest::Current().titleBackgroundUrl; }
int32_t NetworkControl::TitleBackgroundCount() { return ServerManifest::Current().titleBackgroundCount; }
std::string NetworkControl::TitleBackgroundVideoUrl() { return ServerManifest::Current().titleBackgroundVideoUrl; }
int32_t NetworkControl::VersionOfDateOfBirth() { return ServerManifest::Current().versionOfDateOfBirth; }
bool NetworkControl::IsQuarvAccountDev() { return ServerManifest::Current().isQuarvAccountDev; }

std::string NetworkControl::GetMusicRankingAddress(int32_t musicCode, int32_t worldRecordCode, bool isSummary) {
  // The base is joined without a slash and has to bring its own. Song 120 and world record 5 give
  // "5/120/latest.json?t=" and the time: the record comes first, against the order of the
  // parameters. The changing time keeps caches from answering with an old ranking.
  return fmt::format("{}{}/{}/{}?t={}", ServerManifest::Current().musicRankingAddress, worldRecordCode, musicCode,
                     isSummary ? "latest_first.json" : "latest.json", TimeControl::CurrentTimeMs());
}

bool NetworkControl::IsTermsAndPolicy() { return ServerManifest::IsTermsAndPolicy(); }
void NetworkControl::SetTermsAndPolicy(bool accepted) { ServerManifest::SetTermsAndPolicy(accepted); }
bool NetworkControl::IsOfferwallTutorialFinish() { return preferences().getInt(offerwallKey) == 1; }
void NetworkControl::SetOfferwallTutorialFinish(bool finished) { preferences().setInt(offerwallKey, finished); }

void NetworkControl::GetRegionInfo(std::function<void()> callback) {
  auto onAnswer = [callback = std::move(callback)](const Handle& reply, const std::string& region, bool isStreaming) {
    // On failure the region stored earlier stays in force. The callback runs either way, and may
    // be empty.
    if (reply->isSucceed()) {
      preferences().setText(regionKey, region);
      checkDownloadable = isStreaming;
    }
    if (callback) callback();
  };
  Platform::getRegion(onAnswer)->setTimer(15, -1)->setExternalOption(ApiExceptControl::FLAG_IGNORE);
}
// "EN" until a region has been stored. Unlike it, the downloadable flag isn't saved and is false
// again after each launch.
std::string NetworkControl::Region() { return preferences().getText(regionKey, "EN"); }
bool NetworkControl::CheckDownloadable() { return checkDownloadable; }

bool NetworkControl::CheckTimeSync() {
  if (!opening.isOpened) return false;
  std::chrono::duration<double> drift = TimeControl::RealTime() - TimeControl::RealTimeBySystem();
  // The drift counts in both directions, so -75 seconds weighs as much as 75. A correction that is
  // still owed goes ahead even if the drift is small by now.
  if (std::abs(drift.count()) <= TimeSyncCheckRange && !opening.needUpdateTimeControl) return false;

  constexpr int32_t busyScenes[] = {Ingame, IngameLoading, MusicBattleLoading, Entry};
  if (std::ranges::count(busyScenes, NetPorts::SceneId()) || !NetPorts::IsLogined()) {
    // The correction would suspend the app, so it is put off in these scenes and before the login.
    // The flag makes a later call carry it out.
    opening.needUpdateTimeControl = true;
    return false;
  }
  opening.needUpdateTimeControl = true;  // after a refusal it is asked for again
  NetPorts::AppSuspend();
  NetPorts::ActiveLoadingTwo();
  // Success alone clears the flag. The app is resumed and the loading display closed after a
  // failure too, or the game would stay suspended.
  TimeControl::Refresh(
      [](const Handle& reply) {
        if (reply->isSucceed()) opening.needUpdateTimeControl = false;
        NetPorts::AppResume();
        NetPorts::CompleteLoadingTwo();
      },
      false);
  // True says that a correction has been started, not that it has finished.
  return true;
}

void NetworkControl::OpenMaintenanceNoticeURL() { CoroutineTaskManager::AddTask(ShowMaintenance(MaintenanceUrl())); }
