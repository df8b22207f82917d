#pragma once
#include "engine/render.h"

// What the game downloads: a file, where it comes from, and where it is kept.
namespace WWWFile {

// What a load makes of the file.
enum class TYPE : int32_t {
  Ignore = -1,     // nothing: only the memory cache is asked
  Bytes,           //
  Texture,         //
  Video,           // nothing: it can only be stored
  ReverseVideo,    // bytes. The device keeps them back to front
  ReverseTexture,  // a texture, kept in the same way
};

// The text behind the "?" of an address. None: the file is fetched each time and never stored.
using Version = std::optional<std::string>;

// One source of a file.
struct Location {
  std::string url;
  bool isLastVersion = false;  // it is known to have the wanted version; else "<url>.ver" is asked first
  bool noSave = false;         // what comes from here isn't stored

  const std::string& ToString() const { return url; }

  static inline int32_t BuiltInVersion = 0;  // of the files that came with the game
  static constexpr std::string_view BuiltInVersionPrefix = "b=";
  static bool IsBuiltIn(const Version&);  // "b=12": came with the game from version 12 on

  using List = std::vector<Location>;
  static List CreateSimple(const std::vector<std::string>& urls);  // the last one counts whatever version it has
  static List CreateBuiltIn(std::string builtIn);
  static List CreateNet(std::string url, bool noSave);
  static List CreateAuto(const std::string& filePath, const std::string& url, const Version&);
};

}  // namespace WWWFile

// One file to download. Records and lists share it; null is no file.
struct DownloadPath {
 public:
  // With `shared` the file lies where the first description of the same address put it.
  DownloadPath(WWWFile::TYPE, std::string url, std::string filePath = "", WWWFile::Version = {}, bool shared = false);

  const std::string& Url() const { return url_; }
  const std::string& FilePath() const { return filePath_; }  // empty: it isn't kept on the device
  const WWWFile::Version& Version() const { return version_; }
  WWWFile::TYPE Type() const { return type_; }
  bool IsBuiltIn() const;
  bool IsShared() const { return isShared_; }
  bool IsLinked() const { return isLinked_; }  // the file path is another description's
  WWWFile::Location::List Locations() const;
  std::string ToString() const;

  void SetUrl(std::string url, WWWFile::Version);
  void RemoveUrlSpace();

  enum class STATUS : int32_t {
    InvalidUrl = -1,
    Duplicated = -2,
    AlreadyExists = -3,
    None = 0,
    NotInstalled = 1,
    Linked = 2,
  };
  using UrlCheckerCallback = std::function<bool(const std::string& url)>;
  // For lists of downloads. Both checks may be absent; the set remembers what was asked about.
  STATUS CheckStatus(const std::string& url, const UrlCheckerCallback&,
                     std::set<std::string>* duplicationChecker) const;

  static std::string GetFileInstalledUri(const Shared<DownloadPath>&, bool isRootSlash);  // for players; empty: no file
  static void ClearShared();  // forgets which address lies where

 private:
  WWWFile::TYPE type_;
  std::string url_, filePath_;
  WWWFile::Version version_;
  bool isShared_, isLinked_ = false;
};

// A picture: one to download, or one at hand, or the second in case that the first can't be had.
struct TexturePath {
  Shared<DownloadPath> downloadPath;
  Shared<Texture> rawTexture;

  TexturePath() = default;
  TexturePath(Shared<DownloadPath> path, Shared<Texture> texture = nullptr)
      : downloadPath(std::move(path)), rawTexture(std::move(texture)) {}
  TexturePath(Shared<Texture> builtIn) : rawTexture(std::move(builtIn)) {}
  operator Shared<DownloadPath>() const { return downloadPath; }

  bool IsUsingDownloadPath() const { return downloadPath != nullptr; }
  // Of the download; empty without one.
  std::string Url() const { return downloadPath ? downloadPath->Url() : ""; }
  std::string FilePath() const { return downloadPath ? downloadPath->FilePath() : ""; }
  WWWFile::Version Version() const { return downloadPath ? downloadPath->Version() : std::nullopt; }
  bool IsBuildIn() const { return downloadPath && downloadPath->IsBuiltIn(); }
  bool IsLinked() const { return downloadPath && downloadPath->IsLinked(); }
  WWWFile::Location::List Locations() const {
    return downloadPath ? downloadPath->Locations() : WWWFile::Location::List();
  }
  const Shared<Texture>& DefaultTexture() const { return rawTexture; }
  std::string ToString() const;
};
