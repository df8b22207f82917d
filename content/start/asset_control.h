#pragma once
#include "content/start/asset_context.h"
#include "content/start/asset_state.h"
#include "foundation/signal.h"

// Brings the content onto the device. The title screen starts it and looks at it once a frame: first come the master
// tables and the controls that live on them (Open), then the files that the game needs before it begins
// (StartResourceDownload). Each part ends with the state Done, or with Except. Main thread.
namespace AssetControl {

// Begins anew with the list of assets. `requireTryDownload`: what is missing isn't fetched before TryDownload.
void Open(bool requireTryDownload);
void Close();  // also the controls and the tables
bool IsOpened();

STATE State();
void SetState(STATE);  // None, between the two parts
float Progress();      // 0..1, never falls within a part
::ExceptionCode ExceptionCode();
const std::string& ExceptionMessage();
const AssetContext* Bundle();  // the list of assets; null: there is none yet

// --- Mobile data: when both are true, the player is asked whether it may be used.
bool IsRequireTryDownload();
bool IsDownloading();  // a missing file is wanted
void TryDownload();

// --- The second part.
void StartResourceDownload(const Shared<CancellableSignal>& = nullptr);
void StopResourceDownload();
int64_t DownloadedSize();  // bytes still to download
void OnDownloadConfirm();  // asks for them once more; a refusal gives RejectDownload
bool IsConfirmedDownload();
bool IsResourceDownloadComplete();

// The tutorial sends players back to the title before all is downloaded. The title then doesn't open anew.
bool IsReturnTitle();
void SetReturnTitle(bool);

// --- What the device remembers.
int32_t InstalledAssetVersion();  // whose files are all there; 0: none
bool IsUpdating();                // the server has another one
bool IsFirstDownload();           // the packs for a fresh machine are still to come
void SetFirstDownload(bool);

bool DownloadUrlChecker(const std::string& url);  // whether it is one of the network

}  // namespace AssetControl
