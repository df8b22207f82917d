#include "content/start/packs.h"

#include <charconv>
#include <fstream>

#include "content/loading/www_file.h"
#include "content/loading/zip_file.h"
#include "content/paths.h"
#include "content/stored/safe_file.h"
#include "foundation/log.h"
#include "foundation/storage.h"
#include "net/ports.h"

namespace fs = std::filesystem;

const JsonFields& DownloadPackData::Fields() {
  static const JsonFields list = jsonFields<DownloadPackData>({
      {"PackFileCount", &DownloadPackData::PackFileCount},
      {"PackFileSize",  &DownloadPackData::PackFileSize },
      {"UrlMap",        &DownloadPackData::UrlMap       },
  });
  return list;
}
std::string DownloadPackData::PackName(int32_t index) { return fmt::format("pack_{}.data", index); }

namespace {

constexpr int retryCount = 3;  // failures that end the download, of all packs together

// --- A pack has a name for each of its states.

fs::path WithEnding(fs::path pack, std::string_view ending) { return pack += ending; }
fs::path Begun(const fs::path& pack) { return WithEnding(pack, "_temp"); }
fs::path Unpacked(const fs::path& pack) { return WithEnding(pack, "_complete"); }

int64_t SizeOf(const fs::path& file) { return int64_t(fs::file_size(file)); }

// Keeps the description beside the packs. Those that came with another one aren't continued. Any thread.
DownloadPackData TakeDescription(const std::string& text, const fs::path& folder) {
  auto packs = fromText<DownloadPackData>(text);
  auto kept = (folder / "download.json").string();
  if (fs::exists(kept) && FileControl::ReadAllText(kept) != text) fs::remove_all(folder);
  SafeFile::Write(kept, text);
  return packs;
}

// --- Unpacking. Runs on a thread of its own.

void Unpack(const ZipFile& archive, size_t entry, const fs::path& target, const std::atomic<bool>& isCanceled,
            std::atomic<int64_t>& written) {
  fs::create_directories(target.parent_path());
  std::ofstream file(target, std::ios::binary);
  archive.Read(entry, [&](std::string_view part) {
    written += int64_t(part.size());
    return file << part && !isCanceled;
  });
  if (!file.flush())
    throw std::runtime_error(fmt::format("{} can't be written: {}", target.string(), std::strerror(errno)));
}

}  // namespace

FirstPacks::FirstPacks(std::string address, AssetDownloaderCallbacks tell)
    : address_(std::move(address)), tell_(std::move(tell)) {}

fs::path FirstPacks::Folder() { return AssetPathControl::PATH_FOLDER_DOCUMENT + std::string("packing"); }

FirstPacks::~FirstPacks() { unpacking_->isCanceled = true; }

void FirstPacks::AddUnzipFile(const fs::path& pack) {
  auto unpack = [pack, all = unpacking_, document = fs::path(AssetPathControl::PATH_FOLDER_DOCUMENT.Text())] {
    ZipFile archive(pack);
    auto& entries = archive.Entries();
    for (auto& entry : entries) all->totalSize += entry.size;
    for (size_t i = 0; i < entries.size() && !all->isCanceled; ++i) {
      auto& name = entries[i].name;
      if (!name.ends_with('/') && SafeFile::IsInside(name))
        Unpack(archive, i, document / name, all->isCanceled, all->currentSize);
    }
    if (all->isCanceled) return;
    SafeFile::Flush(document);  // from now on nobody asks whether the files are whole
    fs::rename(pack, Unpacked(pack));
  };
  jobs_.Start([pack, unpack] {
    try {
      unpack();
    } catch (const ZipFile::Damaged& e) {
      fs::remove(pack);  // the next start fetches it again
      throw AssetFailure(ExceptionCode::UnzipFailed, fmt::format("{}: {}", pack.string(), e.what()));
    } catch (const std::exception& e) {
      throw AssetFailure(ExceptionCode::UnzipFailed, e.what());
    }
  });
}

// --- What there is to fetch.

Task FirstPacks::FilterDownloadFirstPackingFile() {
  bool isKorean = NetPorts::LanguageBuiltInType() == 0;
  co_await AddType("common");
  co_await AddType(isKorean ? "kr" : "en");
}

Task FirstPacks::AddType(std::string type) {
  if (address_.empty()) co_return;
  auto request = WWWFile::Send({.url = fmt::format("{}/{}/download.json", address_, type)});
  co_await finished(request);
  if (request->failure() != WebRequest::None) co_return;  // single files come instead
  DownloadPackData packs;
  WorkerJobs job;
  job.Start([&] { packs = TakeDescription(request->body(), folder_ / type); });
  try {
    co_await job.All();
  } catch (const JsonError& e) {
    DebugX::LogWarning("{0}/{1}/download.json: {2}", address_, type, e);
    co_return;
  }
  AddDownloadList(type, packs);
}

void FirstPacks::AddDownloadList(const std::string& type, const DownloadPackData& packs) {
  int64_t remaining = packs.PackFileSize;
  for (int32_t i = 0; i < packs.PackFileCount; ++i) {
    auto name = fmt::format("{}/{}", type, DownloadPackData::PackName(i));
    auto pack = folder_ / name;
    if (fs::exists(pack)) {
      remaining -= SizeOf(pack);
      AddUnzipFile(pack);
    } else if (fs::exists(Unpacked(pack))) {
      remaining -= SizeOf(Unpacked(pack));
    } else {
      if (fs::exists(Begun(pack))) remaining -= SizeOf(Begun(pack));
      firstDownloadFileList_.push_back(name);
    }
  }
  AssetSharedUrlMapControl::AddDownloadMap(packs.UrlMap);
  tell_.OnSetDownloadSizeCallback(remaining, true);
}

// --- The download.

Task FirstPacks::DownloadFirstPackingFile() {
  tell_.OnSetProgressRangeCallback(1);
  co_await FetchWithRetries();

  // What was unpacked during the downloads no longer counts.
  int64_t before = unpacking_->currentSize;
  tell_.OnClearProgressCallback();
  tell_.OnSetProgressRangeCallback(1);
  tell_.OnStateCallback(AssetControl::STATE::UnZip);
  while (jobs_.Running() > 0) {
    co_await nextFrame();
    jobs_.Collect();
    auto total = unpacking_->totalSize - before;
    if (total > 0) tell_.OnProgressCallback(float(unpacking_->currentSize - before) / float(total));
  }
}

Task FirstPacks::Remove() {
  jobs_.Start([this] { fs::remove_all(folder_); });
  co_await jobs_.All();
}

Task FirstPacks::FetchWithRetries() {
  float share = 1 / float(firstDownloadFileList_.size());
  int fetched = 0, failures = 0;
  while (!firstDownloadFileList_.empty()) {
    std::string error;
    try {
      co_await Fetch(firstDownloadFileList_.front(), float(fetched) * share, share);
      firstDownloadFileList_.pop_front();
      ++fetched;
      continue;
    } catch (const AssetFailure& e) {
      if (e.code != ExceptionCode::DownloadFailed) throw;
      error = e.what();
    }
    DebugX::LogError("download error : " + error);
    if (++failures == retryCount) throw AssetFailure(ExceptionCode::DownloadFailed, error);
  }
}

Task FirstPacks::Fetch(std::string pack, float progress, float share) {
  auto url = fmt::format("{}/{}", address_, pack);
  auto file = Begun(folder_ / pack);
  WebRequest::Ask ask{.url = url, .file = file};
  if (fs::exists(file)) {
    auto head = WWWFile::Send({.method = "HEAD", .url = url});
    co_await Await(head, {});
    auto length = head->header("Content-Length");
    int64_t whole = 0, begun = SizeOf(file);
    std::from_chars(length.data(), length.data() + length.size(), whole);
    if (begun < whole) {
      ask.append = true;
      ask.headers.emplace_back("Range", fmt::format("bytes={}-", begun));
    }
  }
  co_await Await(WWWFile::Send(ask), [=, this](float part) { tell_.OnProgressCallback(progress + part * share); });
  fs::rename(file, folder_ / pack);
  AddUnzipFile(folder_ / pack);
}

Task FirstPacks::Await(Shared<WebRequest> request, std::function<void(float)> tellProgress) {
  while (!request->done()) {
    if (tellProgress) tellProgress(float(request->progress()));
    co_await nextFrame();
    jobs_.Collect();
  }
  auto status = request->status();
  if (request->failure() != WebRequest::None) throw AssetFailure(ExceptionCode::DownloadFailed, request->error());
  if (status != 200 && status != 206)
    throw AssetFailure(ExceptionCode::DownloadFailed, fmt::format("status {}", status));
}
