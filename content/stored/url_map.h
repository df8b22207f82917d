#pragma once
#include "engine/std.h"

// Which file on the device holds the content of an address: of files from the first packs, and of several records that
// name one address. Main thread.
class AssetSharedUrlMapControl {
 public:
  static constexpr std::string_view SharedMapFileName = "url_shared_map.bin";

  static void Open();
  static bool Load();   // again from the file: what was added since the last Save is forgotten. False: nothing there
  static void Close();  // forgets where files lie, but not the downloads below
  // Files that the device no longer has, or has in another version: they come anew.
  static void ForgetLost();

  static std::optional<std::string> TryGetValue(const std::string& url);  // the whole path
  static void Add(const std::string& url, const std::string& filePath);

  // --- The files of this download, and of those before. Their list is what Save keeps.
  static bool ContainsDownloadUrl(const std::string& url);
  static void AddDownloadMap(const std::string& url, const std::string& filePath);
  using UrlMap = std::vector<std::pair<std::string, std::string>>;  // address, path below the document folder
  static void AddDownloadMap(const UrlMap& ofPack);
  static void ClearDownloadMap();
  static void UpdateDownloadMapVersionInfo();  // they are all here now, each in the version of its address
  static void Save();                          // throws when it can't be written

  static std::string GetKey(const std::string& filePath);  // below the game's data folder
  static std::string MakePath(const std::string& key);
};
