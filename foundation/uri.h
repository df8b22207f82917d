#pragma once
#include "engine/std.h"

// What stands behind the "?" of an address, and file addresses for the engine's loaders.

namespace UriQuery {

// Keys and their values, in the order of the query.
class KeyValues {
 public:
  struct Pair {
    std::string key, value;
    bool operator==(const Pair&) const = default;
  };

  void Add(std::string key, std::string value);  // invalid-argument when the key is there already
  std::string* Find(std::string_view key);       // null when absent
  const std::string* Find(std::string_view key) const;
  bool Remove(std::string_view key);

  auto begin() const { return pairs_.begin(); }
  auto end() const { return pairs_.end(); }
  bool empty() const { return pairs_.empty(); }

 private:
  std::vector<Pair> pairs_;
};

struct ParseInfo {
  std::string headText, queryText;  // before and behind the first "?"
  KeyValues keyValues;
};

std::string ExtractHeadText(std::string_view uri);
std::optional<std::string> ExtractQueryText(std::string_view uri);  // nothing when there is no "?"
KeyValues ExtractKeyValues(std::string_view uri);                   // decoded

// Without a second argument nothing is decoded, and a piece with two "=" doesn't count. With one, the first "=" parts
// key and value, and a value that holds a "%" is decoded even when `isEncoded` is no.
ParseInfo Parse(std::string_view uri);
ParseInfo Parse(std::string_view uri, bool isEncoded);
void ParseQueryText(std::string_view query, KeyValues&);
void ParseQueryText(std::string_view query, KeyValues&, bool isEncoded);

}  // namespace UriQuery

// Paths as file addresses; what has a scheme of its own comes back as it is. Nothing is percent-encoded: the loaders
// take all behind "file://" for the path.
namespace MakeFileUri {

inline constexpr int32_t FILE_URI_START = 7, APK_URI_START = 4;

bool IsFileUri(std::string_view);                          // "file://..."
bool IsApkUri(std::string_view);                           // "jar:..."
bool IsExistScheme(std::string_view text, int32_t& next);  // `next`: behind the scheme
bool IsUrl(std::string_view);
bool IsExistWindowsDriver(std::string_view text, int32_t& driverNameIdx, int32_t& next);  // "C:/..."

std::string Rebuild(std::string_view path, bool isRootSlash);  // isRootSlash: "file:///" whatever the path begins with
std::string RebuildForWin32_fopen(std::string_view path);

}  // namespace MakeFileUri

// The same, but a file address also gets its root slash.
namespace MakeFileUrl {

using MakeFileUri::APK_URI_START, MakeFileUri::FILE_URI_START;
using MakeFileUri::IsApkUri, MakeFileUri::IsExistScheme, MakeFileUri::IsExistWindowsDriver, MakeFileUri::IsFileUri,
    MakeFileUri::IsUrl;

std::string Rebuild(std::string_view path, bool isRootSlash);
std::string RebuildForWin32_fopen(std::string_view path);

}  // namespace MakeFileUrl
