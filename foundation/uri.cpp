#include "foundation/uri.h"

#include "engine/web.h"
#include "foundation/log.h"
#include "foundation/string.h"

// --- Queries

namespace UriQuery {

// The list is searched before each insert, so a key can't stand in it twice. Since ParseQueryText
// fills the caller's list as it goes, "a=1&b=2&a=3" throws at the third piece with a and b already
// added.
void KeyValues::Add(std::string key, std::string value) {
  if (Find(key)) throw std::invalid_argument(fmt::format("the query has the key \"{}\" twice", key));
  pairs_.push_back({std::move(key), std::move(value)});
}

const std::string* KeyValues::Find(std::string_view key) const {
  auto it = std::ranges::find(pairs_, key, &Pair::key);
  return it == pairs_.end() ? nullptr : &it->value;
}
// The cast takes back a const that this overload itself has added. The pointer leads into the
// vector, so a later Add or Remove may leave it dangling.
std::string* KeyValues::Find(std::string_view key) { return const_cast<std::string*>(std::as_const(*this).Find(key)); }

bool KeyValues::Remove(std::string_view key) {
  return std::erase_if(pairs_, [&](auto& pair) { return pair.key == key; }) > 0;
}

namespace {

// An address without "?" and one that ends in it both get an empty queryText here;
// ExtractQueryText tells them apart.
ParseInfo Parted(std::string_view uri) { return {ExtractHeadText(uri), ExtractQueryText(uri).value_or(""), {}}; }

}  // namespace

std::string ExtractHeadText(std::string_view uri) { return std::string(uri.substr(0, uri.find('?'))); }

std::optional<std::string> ExtractQueryText(std::string_view uri) {
  size_t mark = uri.find('?');
  if (mark == uri.npos) return {};
  return std::string(uri.substr(mark + 1));
}

// Values are decoded, keys stay as they are written.
KeyValues ExtractKeyValues(std::string_view uri) { return Parse(uri, true).keyValues; }

ParseInfo Parse(std::string_view uri) {
  auto info = Parted(uri);
  ParseQueryText(info.queryText, info.keyValues);
  return info;
}

ParseInfo Parse(std::string_view uri, bool isEncoded) {
  auto info = Parted(uri);
  ParseQueryText(info.queryText, info.keyValues, isEncoded);
  return info;
}

void ParseQueryText(std::string_view query, KeyValues& keyValues) {
  for (auto piece : StringExtension::Split(query, "&")) {
    auto parts = StringExtension::Split(piece, "=");
    if (parts.size() == 2)
      keyValues.Add(StringExtension::TrimChar(parts[0], '"'), StringExtension::TrimChar(parts[1], '"'));
  }
}

void ParseQueryText(std::string_view query, KeyValues& keyValues, bool isEncoded) {
  for (auto piece : StringExtension::Split(query, "&")) {
    // Cuts at the first "=" alone: "a=1=2" gives the key a and the value "1=2", where the overload
    // above skips that piece.
    size_t sign = piece.find('=');
    if (sign == piece.npos) continue;
    // Quotes are trimmed before decoding, so a quote written as %22 stays part of the value.
    auto value = StringExtension::TrimChar(piece.substr(sign + 1), '"');
    // Decoding can yield bytes that are no UTF-8, while texts are UTF-8 throughout.
    if (isEncoded || value.find('%') != value.npos) value = ToValidUtf8(engine::decodeUrl(value));
    keyValues.Add(StringExtension::TrimChar(piece.substr(0, sign), '"'), std::move(value));
  }
}

}  // namespace UriQuery

// --- File addresses

namespace {

constexpr std::string_view fileStart = "file://";

// `start` must be in lower case, as only `text` is converted. A text shorter than `start` is
// unequal by its length. The cast to uint8_t keeps bytes above 127 from reaching tolower as
// negative numbers, which it doesn't allow.
bool StartsWith(std::string_view text, std::string_view start) {  // in either case
  return std::ranges::equal(text.substr(0, start.size()), start, {},
                            [](char c) { return char(std::tolower(uint8_t(c))); });
}

std::string WithRootSlash(std::string uri) {
  if (uri.size() <= fileStart.size() || uri[fileStart.size()] != '/') uri.insert(fileStart.size(), "/");
  return uri;
}

// For a path without a scheme.
std::string FromPath(std::string_view path, bool isRootSlash) {
  int32_t driveName = 0, next = 0;
  if (isRootSlash && MakeFileUri::IsExistWindowsDriver(path, driveName, next)) path.remove_prefix(size_t(driveName));
  auto uri = std::string(fileStart).append(path);
  return isRootSlash ? WithRootSlash(uri) : uri;
}

}  // namespace

bool MakeFileUri::IsFileUri(std::string_view text) { return StartsWith(text, fileStart); }
bool MakeFileUri::IsApkUri(std::string_view text) { return StartsWith(text, "jar:"); }

bool MakeFileUri::IsExistScheme(std::string_view text, int32_t& next) {
  size_t colon = text.find("://");
  bool isOther = colon <= 9;
  next = IsFileUri(text) ? FILE_URI_START : IsApkUri(text) ? APK_URI_START : isOther ? int32_t(colon) + 3 : 0;
  return next > 0;
}

bool MakeFileUri::IsUrl(std::string_view text) {
  int32_t next;
  return IsExistScheme(text, next);
}

bool MakeFileUri::IsExistWindowsDriver(std::string_view text, int32_t& driverNameIdx, int32_t& next) {
  driverNameIdx = next = 0;
  size_t colon = text.find(":/");
  if (colon < 1 || colon > 9 || colon + 2 >= text.size() || text[colon + 2] == '/') return false;
  next = int32_t(colon) + 2;
  driverNameIdx = int32_t(text.rfind('/', colon) + 1);  // none: npos + 1 is 0
  return true;
}

std::string MakeFileUri::Rebuild(std::string_view path, bool isRootSlash) {
  if (!IsUrl(path)) return FromPath(path, isRootSlash);
  DebugX::Log("MAKE_FILE_URI_TO#1:" + std::string(path));
  return std::string(path);
}
std::string MakeFileUri::RebuildForWin32_fopen(std::string_view path) { return Rebuild(path, false); }

std::string MakeFileUrl::Rebuild(std::string_view path, bool isRootSlash) {
  if (!IsUrl(path)) return FromPath(path, isRootSlash);
  return IsFileUri(path) && isRootSlash ? WithRootSlash(std::string(path)) : std::string(path);
}
std::string MakeFileUrl::RebuildForWin32_fopen(std::string_view path) { return Rebuild(path, false); }
