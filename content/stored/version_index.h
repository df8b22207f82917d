#pragma once
#include "content/types.h"

// Which version of each downloaded file is on the device. Asking never touches the disk, except for whether the file is
// there. Main thread.
namespace WWWFile {

// An empty version path stands for MakeVersionPath of the file.
bool FileExists(const std::string& filePath, const Version&, const std::string& versionPath = "");
bool DownloadPathExists(const Shared<DownloadPath>&, const std::string& versionPath = "");
// A file that the index doesn't know is outdated now, but not when it is asked about again: so a lost index costs no
// new download.
bool VersionExists(const std::string& versionPath, const std::string& version);
void UpdateVersionInfo(const std::string& versionPath, const Version&);
// From now on the file is outdated, however often it is asked about. A download says so, and saves the index, before it
// changes the first file: whatever it has left when the game is killed comes anew.
void ForgetVersion(const std::string& versionPath);

std::string MakeVersionPath(const std::string& filePath);  // what the index calls the file
std::string GetKey(const std::string& versionPath);        // below the document folder

bool LoadVersionInfo();  // false: there is no usable index
void SaveVersionInfo();  // when something has changed; throws when it can't be written

// Older versions of the game kept a small file beside each downloaded one. They are read when there is no index.
void LoadOldVersionFileAsync();
void StopOldVersionFileLoading();
bool IsLoadingOldVersionFile();
float OldVersionProgress();
std::optional<std::string> ReadVersion(const std::string& versionPath);  // of such a file

}  // namespace WWWFile
