#include "content/stored/housekeeping.h"

#include <fstream>

#include "content/local_paths.h"
#include "content/stored/folder_names.h"
#include "foundation/log.h"
#include "foundation/storage.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"
#include "net/network_control.h"
#include "net/version.h"

namespace fs = std::filesystem;

namespace {

using Files = AssetControl::Paths;

constexpr std::string_view mayMark = "enable_last_write_time", copiedVersion = "STREAMING_ASSET_VERSION";

// Failures end the operation, and the game goes on.
void Try(const std::function<void()>& act) {
  try {
    act();
  } catch (const std::exception& e) {
    DebugX::LogWarning("{0}", e.what());
  }
}

bool IsThere(const fs::path& path) {  // a folder that can't be looked into counts as missing
  std::error_code none;
  return fs::exists(path, none);
}

Files FilesIn(const fs::path& folder, std::string_view ending = "") {
  Files files;
  for (auto& entry : fs::directory_iterator(folder))
    if (entry.is_regular_file() && entry.path().native().ends_with(ending)) files.push_back(entry.path());
  return files;
}

void Remove(const Files& files) {
  for (auto& file : files) fs::remove(file);
}

void RemoveCopies(const std::string& folder, const std::string& extension) {
  if (!IsThere(folder) || !NetworkControl::IsOpened()) return;
  for (auto& ending : {extension, extension + ".writing"})  // the latter when the game was killed meanwhile
    Try([&] { Remove(FilesIn(folder, ending)); });
}

int64_t WrittenAtMs(const fs::path& file) {
  auto time = std::chrono::file_clock::to_sys(fs::last_write_time(file));
  return std::chrono::duration_cast<std::chrono::milliseconds>(time.time_since_epoch()).count();
}

AssetControl::CopyResult Copy(std::string_view name, bool isNew) {
  using enum AssetControl::CopyResult::RESULT;
  auto source = Paths::shipped() / name;
  AssetControl::CopyResult copy{EXIST, std::string(name),
                                Paths::persistent().string() + ChangeFolderName::Conversion(name, true), ""};
  if (!isNew && fs::exists(copy.outputPath)) return copy;
  try {
    fs::create_directories(fs::path(copy.outputPath).parent_path());
    fs::copy_file(source, copy.outputPath, fs::copy_options::overwrite_existing);
    copy.result = isNew ? CHANGE : CREATE;
  } catch (const std::exception& e) {
    copy.result = UNKNOWN;
    copy.error = e.what();
  }
  return copy;
}

Task Extract(std::vector<std::string_view> names,
             std::function<void(std::vector<AssetControl::CopyResult>)> onComplete) {
  if (std::string folder = Paths::persistent(); ChangeFolderName::CheckRootFolderName(folder, true))
    ChangeFolderName::RecursiveChangeFolderName(folder, true);
  auto version = fmt::format("{}.{}", VersionControl::VersionString(), VersionControl::BuildNumber());
  bool isNew = preferences().getText(copiedVersion) != version;
  std::vector<AssetControl::CopyResult> results;
  for (auto name : names) results.push_back(co_await OnWorker([name, isNew] { return Copy(name, isNew); }));
  if (onComplete) onComplete(std::move(results));
}

}  // namespace

namespace AssetControl {

void DeleteMusicFile(const std::string& folder) {
  if (IsThere(folder) && NetworkControl::IsOpened() && NetworkControl::CheckDownloadable()) DeleteFile(folder);
}
std::string PlayableCopyOf(const DownloadPath& path) {
  std::string copy = path.FilePath();
  constexpr std::string_view sound = ".a.bytes";
  if (copy.ends_with(sound))
    copy.replace(copy.size() - sound.size(), sound.size(), ".a.rs");
  else
    copy += ".mp4";
  if (IO::Storage::Exists(copy)) return copy;
  bool isWritten = false;
  IO::Storage::ReadAllBytes(
      path.FilePath(),
      [&](int code, std::string bytes) {
        if (code != IO::Storage::OK) return;
        std::ranges::reverse(bytes);
        IO::Storage::WriteAllBytes(
            copy, std::move(bytes), [&](int written) { isWritten = written == IO::Storage::OK; }, true);
      },
      true);
  return isWritten ? copy : "";
}
void DeleteFileVideo(const std::string& folder) { RemoveCopies(folder, ".mp4"); }
void DeleteFileSound(const std::string& folder) { RemoveCopies(folder, ".rs"); }

void DeleteLiveThemeFolder(const std::string& folder) {
  Try([&] { fs::remove_all(folder); });
}

void DeleteFileExclusive(const std::string& folder, std::span<const std::string> kept, std::string_view extension) {
  if (!IsThere(folder) || !NetworkControl::IsOpened()) return;
  Try([&] {
    auto files = FilesIn(folder, extension);
    std::erase_if(files, [&](auto& file) { return std::ranges::count(kept, file.filename().string()) > 0; });
    for (auto& file : files) fs::remove(file.string() + ".ver");
    Remove(files);
  });
}

void DeleteFilePeriod(const std::string& folder, int32_t period) {
  constexpr int64_t day = 24 * 3600 * 1000;
  if (period <= 0) return;
  Try([&] {
    auto files = FilesIn(folder);
    int64_t now = Time::unixMs();
    std::erase_if(files, [&](auto& file) { return (now - WrittenAtMs(file)) / day <= period; });
    Remove(files);
  });
}

void DeleteFile(const std::string& folder) {
  Try([&] { Remove(FilesIn(folder)); });
}
void DeleteFile(const Paths& files) {
  Try([&] { Remove(files); });
}

Task DeleteFile(Paths files1, Paths files2, std::function<void(bool)> callback) {
  co_await nextFrame();
  DeleteFile(files1);
  DeleteFile(files2);
  if (callback) callback(true);
}

Paths GetFileInfoOld(const std::string& folder, int32_t startPos, int32_t saveFile) {
  Paths files;
  Try([&] { files = FilesIn(folder); });
  int32_t count = int32_t(files.size()) - startPos - saveFile;
  count += count % 2;  // a song has a sound and a chart: whole songs go
  if (count < 1 || startPos + count > int32_t(files.size())) return {};
  std::ranges::stable_sort(files, {}, WrittenAtMs);
  return {files.begin() + startPos, files.begin() + startPos + count};
}

int64_t GetFileSize(const Paths& files) {
  int64_t size = 0;
  Try([&] {
    for (auto& file : files) size += int64_t(fs::file_size(file));
  });
  return size;
}

void SetLastWriteTime(const std::string& filePath, int64_t unixMs) {
  if (preferences().getInt(mayMark, 1) != 1 || !IsThere(filePath)) return;
  try {
    auto time = std::chrono::sys_time<std::chrono::milliseconds>(std::chrono::milliseconds(unixMs));
    fs::last_write_time(filePath, std::chrono::file_clock::from_sys(time));
  } catch (const std::exception& e) {
    preferences().setInt(mayMark, 0);
    DebugX::LogWarning("{0} - {1}", filePath, e.what());
    throw;
  }
}

void CopyToPersistentDataPathFromStreamingAsset(std::span<const std::string_view> names,
                                                std::function<void(std::vector<CopyResult>)> onComplete) {
  CoroutineTaskManager::AddTask(Extract({names.begin(), names.end()}, std::move(onComplete)));
}

}  // namespace AssetControl
