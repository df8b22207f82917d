#pragma once
#include "content/types.h"

// Keeps the device from filling up with what was downloaded. What can't be removed costs a warning.
namespace AssetControl {

using Paths = std::vector<std::filesystem::path>;

void DeleteMusicFile(const std::string& folder);  // songs, when the server wants them fetched anew before each play
// Videos and the sounds of live themes are kept back to front, and players need a copy of them. Empty: there is no such
// file, or no room. To write a copy takes longer than a frame, so it is for a worker; one that is there comes at once.
std::string PlayableCopyOf(const DownloadPath&);
void DeleteFileVideo(const std::string& folder);        // copies of videos, and half ones
void DeleteFileSound(const std::string& folder);        // the same of sounds
void DeleteLiveThemeFolder(const std::string& folder);  // with all that is in it
void DeleteFileExclusive(const std::string& folder, std::span<const std::string> kept, std::string_view extension);
void DeleteFilePeriod(const std::string& folder, int32_t period);  // what is older than so many whole days
void DeleteFile(const std::string& folder);                        // the files directly in it
void DeleteFile(const Paths&);                                     // up to the first that can't be
Task DeleteFile(Paths files1, Paths files2, std::function<void(bool)> callback);

// The oldest files that are too many: without the first `startPos`, so that `saveFile` are left. An even number.
Paths GetFileInfoOld(const std::string& folder, int32_t startPos, int32_t saveFile);
int64_t GetFileSize(const Paths&);

// Marks a file as used at that time. Throws when the device doesn't allow it, and isn't tried again then.
void SetLastWriteTime(const std::string& filePath, int64_t unixMs);

// --- What came with the game, when it runs from an expansion file: copied to where it is played from.
struct CopyResult {
  enum class RESULT : int32_t { UNKNOWN, EXIST, CREATE, REQUEST_ERROR, CHANGE };
  RESULT result{};  // UNKNOWN: it failed
  std::string fileName, outputPath, error;
};
void CopyToPersistentDataPathFromStreamingAsset(std::span<const std::string_view> names,
                                                std::function<void(std::vector<CopyResult>)> onComplete);

}  // namespace AssetControl
