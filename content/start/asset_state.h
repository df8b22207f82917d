#pragma once
#include "engine/delegate.h"

// How far the content is: what the title screen follows from the first question to the server until everything is
// there.
namespace AssetControl {

enum class STATE : int32_t {
  None,
  Network,       // asks for the list of assets
  OpenStorage,   // loads the master tables
  OpenContents,  // opens what lives on them
  RejectDownload,
  FirstDownload,  // packs of files, on a fresh machine
  UnZip,
  Download,
  Done,  // comes twice: after the tables, and at the end
  Except,
  UpdatedClientVersion,
};
constexpr std::string_view NameOf(STATE state) {
  constexpr std::string_view names[] = {
      "None",  "Network",  "OpenStorage", "OpenContents", "RejectDownload",      "FirstDownload",
      "UnZip", "Download", "Done",        "Except",       "UpdatedClientVersion"};
  return names[size_t(state)];
}

}  // namespace AssetControl

enum class ExceptionCode : int32_t { NetworkError, JsonParseError, FileException, DownloadFailed, UnzipFailed };

// Ends a download; the title screen is told of it.
struct AssetFailure : std::runtime_error {
  AssetFailure(ExceptionCode code, const std::string& text) : std::runtime_error(text), code(code) {}
  ExceptionCode code;
};

// What the downloader tells its owner; an empty one is skipped. Main thread.
struct AssetDownloaderCallbacks {
  engine::Action OnClearProgressCallback;
  engine::Delegate<void(float)> OnProgressCallback;          // 0..1 within the stage
  engine::Delegate<void(float)> OnSetProgressRangeCallback;  // a new stage, and where in the whole it ends
  engine::Delegate<void(AssetControl::STATE)> OnStateCallback;
  engine::Delegate<void(const AssetFailure&)> OnExceptionCallback;           // the end of the loading
  engine::Delegate<void(int64_t size, bool add)> OnSetDownloadSizeCallback;  // bytes still to download
  engine::Delegate<void(bool)> OnChangeDownloadStateCallback;                // a table has to come from the network
};
