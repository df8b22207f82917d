#pragma once
#include "content/loading/worker_jobs.h"
#include "content/start/asset_state.h"
#include "content/stored/url_map.h"
#include "foundation/record.h"

// What a pack type holds: its "download.json" on the server.
struct DownloadPackData {
  int32_t PackFileCount = 0;  // "pack_0.data", "pack_1.data", ...: zip files, with paths below the document folder
  int64_t PackFileSize = 0;   // of all of them
  AssetSharedUrlMapControl::UrlMap UrlMap;  // where each file in them is from
  static const JsonFields& Fields();
  static std::string PackName(int32_t index);
};

// Brings a fresh machine most of its files in a few packs. What an earlier start has left of them, whole or in part,
// isn't fetched again. Each pack is unpacked on a thread of its own while the next one comes. Main thread.
class FirstPacks {
 public:
  FirstPacks(std::string address, AssetDownloaderCallbacks);  // of the folder with the types; empty: there are no packs
  ~FirstPacks();                                              // stops the unpacking, and waits for it

  // Finds out what has to be fetched, and adds up its size. From then on the files in the packs count as downloaded.
  Task FilterDownloadFirstPackingFile();
  Task DownloadFirstPackingFile();  // returns when all is unpacked; throws AssetFailure
  Task Remove();
  static std::filesystem::path Folder();  // where they lie meanwhile

 private:
  struct Unpacking {  // shared with its threads
    std::atomic<int64_t> totalSize = 0, currentSize = 0;
    std::atomic<bool> isCanceled = false;
  };

  Task AddType(std::string type);
  void AddDownloadList(const std::string& type, const DownloadPackData&);
  Task Fetch(std::string pack, float progress, float share);
  Task FetchWithRetries();
  Task Await(Shared<WebRequest>, std::function<void(float)> tellProgress);
  void AddUnzipFile(const std::filesystem::path& pack);

  const std::string address_;
  const AssetDownloaderCallbacks tell_;
  const std::filesystem::path folder_ = Folder();
  std::deque<std::string> firstDownloadFileList_;  // still to fetch: "common/pack_0.data"
  const Shared<Unpacking> unpacking_ = std::make_shared<Unpacking>();
  WorkerJobs jobs_;
};
