#include "content/asset_control.h"

#include "content/pending.h"
#include "data/contents.h"
#include "data/ports.h"
#include "net/client.h"

namespace AssetControl {

namespace {

struct State {
  bool isOpened = false, isRequireTryDownload = false, isDownloading = false, isConfirmedDownload = false;
  bool isResourceDownloadComplete = false, isReturnTitle = false;
  STATE state = STATE::None;
  float progress = 0;
  int64_t downloadedSize = 0;
  ::ExceptionCode exceptionCode = ::ExceptionCode::NetworkError;
  std::string exceptionMessage;
  std::optional<AssetContext> bundle;
} state;

constexpr std::string_view installedVersionKey = "ver_asset_i", firstDownloadKey = "isEkfrisownlo";

const bool isFilled = [] {
  DataPorts::AssetVersion = [](std::string_view name) {
    auto entry = state.bundle ? state.bundle->Find(name) : nullptr;
    return entry ? std::optional(entry->version) : std::nullopt;
  };
  return true;
}();

}  // namespace

void Open(bool requireTryDownload) {
  Close();
  state = {};
  state.isOpened = true;
  state.isRequireTryDownload = requireTryDownload;
  state.state = STATE::Done;
}
void Close() {
  if (state.isOpened) {
    ClearDownloadPaths();
    CloseAssetContents();
    CloseAssetStorages();
    state.isOpened = false;
    state.bundle.reset();
  }
  state.state = STATE::None;
}
bool IsOpened() { return state.isOpened; }

STATE State() { return state.state; }
void SetState(STATE now) { state.state = now; }
float Progress() { return state.progress; }
::ExceptionCode ExceptionCode() { return state.exceptionCode; }
const std::string& ExceptionMessage() { return state.exceptionMessage; }
const AssetContext* Bundle() { return state.bundle ? &*state.bundle : nullptr; }

bool IsRequireTryDownload() { return state.isRequireTryDownload; }
bool IsDownloading() { return state.isDownloading; }
void TryDownload() { state.isRequireTryDownload = false; }

void StartResourceDownload(const Shared<CancellableSignal>&) {
  state.isResourceDownloadComplete = true;
  state.state = STATE::Done;
}
void StopResourceDownload() {}
int64_t DownloadedSize() { return state.downloadedSize; }
void OnDownloadConfirm() { state.isConfirmedDownload = true; }
bool IsConfirmedDownload() { return state.isConfirmedDownload; }
bool IsResourceDownloadComplete() { return state.isResourceDownloadComplete; }

bool IsReturnTitle() { return state.isReturnTitle; }
void SetReturnTitle(bool isReturn) { state.isReturnTitle = isReturn; }

int32_t InstalledAssetVersion() { return preferences().getInt(installedVersionKey); }
bool IsUpdating() { return Client::assetVersion() != InstalledAssetVersion(); }
bool IsFirstDownload() { return preferences().getInt(firstDownloadKey) == 1; }

}  // namespace AssetControl
