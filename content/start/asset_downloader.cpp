#include "content/start/asset_downloader.h"

#include "content/loading/www_file.h"
#include "content/local_paths.h"
#include "content/start/asset_control.h"
#include "content/start/url_sizes.h"
#include "content/stored/index_file.h"
#include "content/stored/safe_file.h"
#include "data/contents.h"
#include "data/master_table.h"
#include "foundation/log.h"
#include "foundation/storage.h"
#include "foundation/string.h"
#include "net/commands/platform.h"
#include "net/ports.h"

using AssetControl::STATE;

namespace {

constexpr std::string_view urlSizes = "AssetURLData";  // comes like a table, but is none
constexpr size_t parsesAtOnce = 2;
constexpr size_t filesPerFrame = 1000;  // looked at: some 10 ms
constexpr double noticePatience = 15;   // seconds

void ShowDebugLog(const std::string& text, bool isWarning = false) {
  if (!AssetDownloader::IsDebugMode) return;
  isWarning ? DebugX::LogWarning(text) : DebugX::Log(text);
}

// The device's copy of the sizes, when it is damaged, so that it comes anew. A worker's job.
void RemoveDamagedSizes(const std::string& path) {
  std::error_code none;
  if (!IndexFile::Read(path)) std::filesystem::remove(path, none);
}

std::string PathOf(const RecordTable& table) { return AssetControl::PATH_FOLDER_DATA + std::string(table.file); }

Shared<const std::string> BytesOf(const std::string& path) {
  Shared<const std::string> bytes;
  auto take = [&](int, std::string read) { bytes = std::make_shared<const std::string>(std::move(read)); };
  IO::Storage::ReadAllBytes(path, take, true);
  return bytes;
}

// What the server answered when it was asked for the list.
struct ContextAnswer {
  bool isReceived = false;
  std::optional<AssetContext> context{};  // none: the device has the current one
  std::optional<AssetFailure> failure{};

  bool Take(const Handle& reply, const std::optional<AssetContext>& offered) {
    NetPorts::CompleteLoading();
    isReceived = true;
    if (!reply->isSucceed()) return Fail(ExceptionCode::NetworkError, "ASSET_CONTROL_EXCEPT:NETWORK");
    if (!offered && !reply->result().isNull())
      return Fail(ExceptionCode::JsonParseError, "the server's list of assets can't be read");
    context = offered;
    if (!offered) return true;
    std::string path = AssetControl::PATH_FILE_ASSETCONTEXT, text = toText(*offered);
    try {
      FileControl::WriteAllText(path, text);
    } catch (const std::exception& e) {
      return Fail(ExceptionCode::FileException, fmt::format("{}\n{}\n{}\n", path, text, e.what()));
    }
    return true;
  }

 private:
  bool Fail(ExceptionCode code, const std::string& text) {
    failure.emplace(code, text);
    return false;
  }
};

AssetContext ContextFromFile() {
  try {
    auto text = FileControl::ReadAllText(AssetControl::PATH_FILE_ASSETCONTEXT);
    if (auto context = fromText<std::optional<AssetContext>>(text)) return *context;
    throw std::runtime_error("the stored list of assets is empty");
  } catch (const std::exception& e) {
    ShowDebugLog(fmt::format("LOAD_ASSET_CONTEXT_FROM_FILE CONTROL_FAILED:{}", e.what()), true);
    ShowDebugLog("ASSET_CONTROL_EXCEPT:BUNDLE_DESERIALIZE");
    Client::setAssetVersion(0);  // the next request gets a list
    throw AssetFailure(ExceptionCode::JsonParseError, e.what());
  }
}

// Before the first new file comes, and again behind the tables: after a crash the next start would take what it finds
// for whatever version is current then.
void SaveVersions() {
  try {
    WWWFile::SaveVersionInfo();
  } catch (const std::exception&) {  // the log has it, and the game can go on
  }
}

void ReportUnlisted(const AssetContext& context) {
  std::string missing;
  for (auto& table : RecordTables())
    if (!context.Find(table.name) && table.name != "HiddenGameData")
      missing += fmt::format("JSON_NOT_FOUND:{}, PATH:{}\n", table.name, PathOf(table));
  if (!missing.empty()) ShowDebugLog(missing, true);
}

}  // namespace

AssetDownloader::AssetDownloader(AssetDownloaderCallbacks tell) : tell_(std::move(tell)) {}
AssetDownloader::~AssetDownloader() { CoroutineTaskManager::RemoveTask(process_); }

void AssetDownloader::LoadingProcess() { process_ = CoroutineTaskManager::AddTask(Run()); }

Task AssetDownloader::Run() {
  co_await nextFrame();  // the owner has its hands on all of this before anything can fail
  std::optional<AssetFailure> failure;
  try {
    co_await Load();
  } catch (const AssetFailure& e) {
    failure = e;
  } catch (const std::exception& e) {
    DebugX::LogError(e);
    failure.emplace(ExceptionCode::FileException, e.what());
  }
  if (!failure) co_return;
  auto tell = tell_.OnExceptionCallback;  // the owner may let go of the downloader in it
  tell(*failure);
}

Task AssetDownloader::Load() {
  tell_.OnSetProgressRangeCallback(0.1f);
  tell_.OnStateCallback(STATE::Network);
  while (WWWFile::IsLoadingOldVersionFile()) {
    tell_.OnProgressCallback(WWWFile::OldVersionProgress());
    co_await nextFrame();
  }
  co_await DownLoadAssetContext();

  tell_.OnStateCallback(STATE::OpenStorage);
  co_await OpenTables();

  tell_.OnStateCallback(STATE::OpenContents);
  double until = Time::unscaledNow() + noticePatience;
  while (!IsUpdateNoticeLoaded && Time::unscaledNow() < until) co_await nextFrame();
  if (!IsUpdateNoticeLoaded) DebugX::LogWarning("the update notices don't come; the game starts without them");

  tell_.OnSetProgressRangeCallback(1);
  tell_.OnSetDownloadSizeCallback(0, false);
  if (auto missing = AssetControl::DownloadPathList()) {
    if (AssetControl::InstalledAssetVersion() == 0) AssetControl::SetFirstDownload(true);
    if (AssetControl::IsFirstDownload()) {
      auto packs = assetContext_.Find(AssetContext::AssetPackData);
      packs_ = std::make_unique<FirstPacks>(packs ? packs->file : "", tell_);
      co_await packs_->FilterDownloadFirstPackingFile();
    }
    co_await FilterDownloadPathList(*missing);
  }
  tell_.OnStateCallback(STATE::Done);
}

Task AssetDownloader::DownloadFirstPackingFile() {
  if (packs_) co_await packs_->DownloadFirstPackingFile();
}
Task AssetDownloader::RemoveFirstPacks() {
  if (packs_) co_await packs_->Remove();
}

// --- The list of assets.

Task AssetDownloader::DownLoadAssetContext() {
  auto answer = std::make_shared<ContextAnswer>();
  Platform::checkAssetBundle<AssetContext>(
      [answer](const Handle& reply, const std::optional<AssetContext>& offered) {
        return answer->Take(reply, offered);
      },
      -1);
  co_await until([answer] { return answer->isReceived; });
  if (answer->failure) throw AssetFailure(*answer->failure);
  assetContext_ = answer->context ? *answer->context : ContextFromFile();
  if (!answer->context) ShowDebugLog("BUNDLE FROM FILE:" + StringExtension::FormatJson(toText(assetContext_)));
  if (auto cdn = assetContext_.Find(AssetContext::CdnAddress))
    ShowDebugLog("CdnAddress : " + cdn->file);
  else
    DebugX::LogWarning("CDN_ADDRESS_NOT_FOUND!");
  std::erase_if(assetContext_.context, [](auto& entry) { return entry.first == AssetContext::CdnAddress; });
}

// --- The tables: one after the other from the device or the network, and then into memory.

Task AssetDownloader::OpenTables() {
  tell_.OnSetProgressRangeCallback(0.3f);
  auto tables = CreateDownloadList();
  WorkerJobs job;
  job.Start([] { RemoveDamagedSizes(AssetPathControl::PATH_FILE_ASSET_URL_V2); });
  co_await job.All();
  co_await DownloadAssets(tables);
  tell_.OnSetProgressRangeCallback(0.9f);
  co_await ParseAssets(tables);
  ReportUnlisted(assetContext_);
  SaveVersions();
}

std::vector<AssetDownloader::LoadingData> AssetDownloader::CreateDownloadList() const {
  std::vector<LoadingData> list;
  for (auto& [name, entry] : assetContext_.context) {
    auto table = FindRecordTable(name);
    auto version = std::to_string(entry.version);
    if (table)
      list.push_back({table, name, PathOf(*table), entry.file, version});
    else if (name == urlSizes)
      list.push_back({nullptr, name, AssetPathControl::PATH_FILE_ASSET_URL_V2, entry.file, version});
    else if (std::ranges::find(AssetContext::NoTables, name) == std::end(AssetContext::NoTables))
      ShowDebugLog("NAME_NOT_FOUND:" + name);
  }
  return list;
}

void AssetDownloader::ForgetOutdated(const std::vector<LoadingData>& tables) {
  bool isAny = false;
  for (auto& table : tables) {
    if (WWWFile::FileExists(table.filePath, table.version)) continue;
    WWWFile::ForgetVersion(WWWFile::MakeVersionPath(table.filePath));
    isAny = true;
  }
  if (isAny) SaveVersions();
}

// What the device has is read later, by the thread that parses it: a load takes a frame, and a player waits for them
// all at every start.
Task AssetDownloader::DownloadAssets(std::vector<LoadingData>& tables) {
  ForgetOutdated(tables);
  for (size_t i = 0; i < tables.size(); ++i) {
    auto& table = tables[i];
    if (WWWFile::FileExists(table.filePath, table.version)) continue;
    ShowDebugLog(fmt::format("IS_DOWNLOADING#1:{}, VERSION:{}", table.filePath, table.version));
    tell_.OnChangeDownloadStateCallback(true);
    co_await until([] { return !AssetControl::IsRequireTryDownload(); });
    auto load = co_await answered<Shared<WWWFile::Result>>([&](auto done) {
      WWWFile::LoadFrom_File_or_Location(
          WWWFile::TYPE::Bytes, table.filePath, table.version, WWWFile::Location::CreateNet(table.url, false),
          WWWFile::OPTION_AUTO_DELETE | WWWFile::OPTION_PROGRESS, WWWFile::ORDER::Default, done);
    });
    tell_.OnProgressCallback(float(i) / float(tables.size()));
    table.dataBytes = load->Value()->Bytes();
    if (!table.dataBytes) throw AssetFailure(ExceptionCode::DownloadFailed, "");
  }
}

// On a thread of its own. A file that can't be read is removed: the next start fetches it anew.
void AssetDownloader::Parse(LoadingData& data) {
  if (!data.table) return;  // the server's sizes are taken as they come: without them the game goes on
  try {
    auto bytes = data.dataBytes ? data.dataBytes : BytesOf(data.filePath);
    if (!ParseMasterTable(*data.table, *bytes)) throw std::runtime_error("");
  } catch (const std::exception& e) {
    ShowDebugLog("DECRYPT_FAILED:" + data.filePath, true);
    data.failure.emplace(ExceptionCode::JsonParseError, e.what());
    std::error_code none;
    std::filesystem::remove(data.filePath, none);
  }
}

// All of them, whatever happens: several damaged files cost the player one failed start, not one each.
Task AssetDownloader::ParseAssets(std::vector<LoadingData>& tables) {
  WorkerJobs jobs;
  size_t next = 0, completed = 0;
  while (completed < tables.size()) {
    if (next < tables.size() && jobs.Running() < parsesAtOnce) jobs.Start([&data = tables[next++]] { Parse(data); });
    co_await nextFrame();
    completed += jobs.Collect();
    tell_.OnProgressCallback(float(completed) / float(tables.size()));
  }
  for (auto& table : tables)
    if (table.failure) throw AssetFailure(*table.failure);
}

// --- What the controls want: only what has to be downloaded stays in the list.

Task AssetDownloader::FilterDownloadPathList(AssetControl::DownloadPaths& list) {
  std::set<std::string> duplicationChecker;
  size_t kept = 0;
  for (size_t i = 0; i < list.size(); ++i) {
    if (i % filesPerFrame == filesPerFrame - 1) {
      tell_.OnProgressCallback(float(i) / float(list.size()));
      co_await nextFrame();
    }
    auto path = std::move(list[i]);
    path->RemoveUrlSpace();
    if (AssetSharedUrlMapControl::ContainsDownloadUrl(path->Url())) continue;
    AssetSharedUrlMapControl::AddDownloadMap(path->Url(), path->FilePath());
    auto status = path->CheckStatus(path->Url(), AssetControl::DownloadUrlChecker, &duplicationChecker);
    if (status != DownloadPath::STATUS::NotInstalled || path->IsBuiltIn()) continue;
    WWWFile::ForgetVersion(WWWFile::MakeVersionPath(path->FilePath()));
    tell_.OnSetDownloadSizeCallback(URLsControl::GetFileSize(path), true);
    list[kept++] = std::move(path);
  }
  list.resize(kept);
  if (kept > 0) SaveVersions();
  tell_.OnProgressCallback(1);
}
