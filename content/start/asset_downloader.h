#pragma once
#include "content/pending.h"
#include "content/start/asset_context.h"
#include "content/start/packs.h"

struct RecordTable;

// The first part of the content pipeline: the server's list of assets, all master tables, the controls that live on
// them, and the files that those miss. On a fresh machine also the packs that bring most of them. Main thread.
class AssetDownloader {
 public:
  explicit AssetDownloader(AssetDownloaderCallbacks);
  ~AssetDownloader();  // ends all of it, and waits for the tables and packs that are being read

  void LoadingProcess();            // ends with the state Done, or an exception
  Task DownloadFirstPackingFile();  // later, when IsFirstDownload; throws AssetFailure
  Task RemoveFirstPacks();          // when they are no longer needed
  const AssetContext& Context() const { return assetContext_; }

  static inline bool IsDebugMode = false;  // says more in the log

 private:
  struct LoadingData {         // one table
    const RecordTable* table;  // null: it is only stored
    std::string typeName, filePath, url, version;
    Shared<const std::string> dataBytes{};  // null: only the device has them
    std::optional<AssetFailure> failure{};  // it can't be read
  };

  static void ForgetOutdated(const std::vector<LoadingData>&);
  static void Parse(LoadingData&);
  Task Run();
  Task Load();
  Task DownLoadAssetContext();
  Task OpenTables();
  std::vector<LoadingData> CreateDownloadList() const;
  Task DownloadAssets(std::vector<LoadingData>&);
  Task ParseAssets(std::vector<LoadingData>&);
  Task FilterDownloadPathList(AssetControl::DownloadPaths&);

  const AssetDownloaderCallbacks tell_;
  AssetContext assetContext_;
  std::unique_ptr<FirstPacks> packs_;
  std::optional<TaskHandle> process_;
};
