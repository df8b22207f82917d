#include "content/stored/version_index.h"

#include "content/paths.h"
#include "content/stored/index_file.h"
#include "content/stored/safe_file.h"
#include "foundation/background.h"
#include "foundation/log.h"
#include "foundation/storage.h"

namespace fs = std::filesystem;

namespace WWWFile {

namespace {

struct State {
  std::unordered_map<std::string, std::string> versions;
  bool isChanged = false;
  std::shared_ptr<struct Migration> migration;  // while it runs
} state;

// Reads the old files on a thread of its own; what it finds comes to the index when it has ended.
struct Migration {
  std::vector<fs::path> files;
  size_t documentLength = 0;
  std::unordered_map<std::string, std::string> found{};
  std::atomic<float> progress = 0;
  std::atomic<bool> isStopped = false;

  void Run() {
    size_t count = 0;
    for (auto& file : files) {
      if (isStopped) return;
      auto version = ReadVersion(file);
      if (!version || version->empty()) continue;
      auto key = file.string().substr(documentLength);
      std::ranges::replace(key, '\\', '/');
      found[key] = *version;
      progress = float(count++) / float(files.size());
    }
  }
};

std::string IndexPath() { return AssetPathControl::PATH_FOLDER_DATA.Text() + "url_version.bin"; }

std::vector<fs::path> OldVersionFiles(const std::string& folder) {
  std::vector<fs::path> files;
  std::error_code none;
  for (fs::recursive_directory_iterator next(folder, none), end; !none && next != end; next.increment(none))
    if (next->path().extension() == ".ver" && next->is_regular_file(none)) files.push_back(next->path());
  return files;
}

void Note(const std::string& versionPath, const std::string& version) {
  auto [entry, isNew] = state.versions.try_emplace(GetKey(versionPath));
  if (!isNew && entry->second == version) return;
  entry->second = version;
  state.isChanged = true;
}

}  // namespace

std::string MakeVersionPath(const std::string& filePath) { return filePath + ".ver"; }
std::string GetKey(const std::string& versionPath) { return AssetPathControl::PATH_FOLDER_DOCUMENT.Below(versionPath); }

bool FileExists(const std::string& filePath, const Version& version, const std::string& versionPath) {
  if (!IO::Storage::Exists(filePath)) return false;
  return !version || VersionExists(versionPath.empty() ? MakeVersionPath(filePath) : versionPath, *version);
}
bool DownloadPathExists(const Shared<DownloadPath>& path, const std::string& versionPath) {
  return path && FileExists(path->FilePath(), path->Version(), versionPath);
}

bool VersionExists(const std::string& versionPath, const std::string& version) {
  auto [entry, isNew] = state.versions.try_emplace(GetKey(versionPath), version);
  if (isNew) state.isChanged = true;
  return !isNew && entry->second == version;
}

void UpdateVersionInfo(const std::string& versionPath, const Version& version) {
  if (version && !version->empty()) Note(versionPath, *version);
}
void ForgetVersion(const std::string& versionPath) { Note(versionPath, ""); }

bool LoadVersionInfo() {
  auto list = IndexFile::Read(IndexPath());
  if (!list || list->empty()) return false;
  std::unordered_map<std::string, std::string> versions;
  for (auto& [key, version] : *list) {
    auto text = version.as<std::string>();
    if (!text) return false;
    versions[key] = std::move(*text);
  }
  state.versions = std::move(versions);
  state.isChanged = false;
  return true;
}

void SaveVersionInfo() {
  if (state.migration || !state.isChanged || state.versions.empty()) return;
  Json::Object list;
  for (auto& [key, version] : state.versions) list.emplace_back(key, version);
  try {
    // The index must never promise files that a crash has left empty.
    auto folder = AssetPathControl::PATH_FOLDER_DATA.Text();
    fs::create_directories(folder);
    SafeFile::Flush(folder);
    IndexFile::Write(IndexPath(), list);
  } catch (const std::exception& e) {
    DebugX::LogError(e);
    throw;
  }
  state.isChanged = false;
}

void LoadOldVersionFileAsync() {
  auto folder = AssetPathControl::PATH_FOLDER_DOCUMENT.Text();
  auto files = OldVersionFiles(folder);
  if (files.empty()) return;
  state.migration = std::make_shared<Migration>(std::move(files), folder.size());
  Background::Run([migration = state.migration] {
    migration->Run();
    App::runOnMain([migration] {
      if (state.migration != migration) return;
      for (auto& [key, version] : migration->found) state.versions[key] = std::move(version);
      state.migration = nullptr;
      state.isChanged = true;
    });
  });
}
void StopOldVersionFileLoading() {
  if (state.migration) state.migration->isStopped = true;
}
bool IsLoadingOldVersionFile() { return state.migration != nullptr; }
float OldVersionProgress() { return state.migration ? state.migration->progress.load() : 1; }

std::optional<std::string> ReadVersion(const std::string& versionPath) {
  std::optional<std::string> version;
  if (!IO::Storage::Exists(versionPath)) return version;
  auto take = [&](int code, std::string text) {
    if (code == IO::Storage::OK) version = std::move(text);
  };
  IO::Storage::ReadAllText(versionPath, take, true);
  return version;
}

}  // namespace WWWFile
