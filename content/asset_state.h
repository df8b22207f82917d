#pragma once
#include "engine/std.h"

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

}  // namespace AssetControl

enum class ExceptionCode : int32_t { NetworkError, JsonParseError, FileException, DownloadFailed, UnzipFailed };

// What the downloader tells its owner; an empty one is skipped. Main thread.
struct AssetDownloaderCallbacks {
  std::function<void()> OnClearProgressCallback;
  std::function<void(float)> OnProgressCallback;          // 0..1 within the stage
  std::function<void(float)> OnSetProgressRangeCallback;  // a new stage, and where in the whole it ends
  std::function<void(AssetControl::STATE)> OnStateCallback;
  std::function<void(ExceptionCode, const std::string&)> OnExceptionCallback;  // the end of the loading
  std::function<void(int64_t size, bool add)> OnSetDownloadSizeCallback;       // bytes still to download
  std::function<void(bool)> OnChangeDownloadStateCallback;                     // a table has to come from the network
};
