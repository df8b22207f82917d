#include "content/types.h"

#include <charconv>

#include "content/stored/url_map.h"
#include "content/stored/version_index.h"
#include "foundation/log.h"
#include "foundation/string.h"
#include "foundation/uri.h"
#include "ui/engine_extension.h"

namespace WWWFile {

bool Location::IsBuiltIn(const Version& version) {
  if (!version || !version->starts_with(BuiltInVersionPrefix)) return false;
  auto digits = std::string_view(*version).substr(BuiltInVersionPrefix.size());
  int32_t since = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), since);
  if (error == std::errc() && end == digits.data() + digits.size()) return BuiltInVersion >= since;
  DebugX::LogWarning("WWWFILE_LOCATION_INVALID_BUILTIN_VERSION:{0}", *version);
  return false;
}

Location::List Location::CreateSimple(const std::vector<std::string>& urls) {
  List list;
  for (auto& url : urls) list.push_back({.url = url});
  if (!list.empty()) list.back().isLastVersion = true;
  return list;
}
Location::List Location::CreateBuiltIn(std::string builtIn) {
  return {
      {.url = std::move(builtIn), .isLastVersion = true, .noSave = true}
  };
}
Location::List Location::CreateNet(std::string url, bool noSave) {
  return {
      {.url = std::move(url), .isLastVersion = true, .noSave = noSave}
  };
}
Location::List Location::CreateAuto(const std::string& filePath, const std::string& url, const Version& version) {
  if (IsBuiltIn(version)) return CreateBuiltIn(EngineExtension::ToBuiltInUrl(filePath));
  return CreateNet(url, !version);
}

}  // namespace WWWFile

DownloadPath::DownloadPath(WWWFile::TYPE type, std::string url, std::string filePath, WWWFile::Version version,
                           bool shared)
    : type_(type),
      url_(std::move(url)),
      filePath_(std::move(filePath)),
      version_(std::move(version)),
      isShared_(shared && !filePath_.empty()) {
  if (!isShared_) return;
  if (auto known = AssetSharedUrlMapControl::TryGetValue(url_)) {
    filePath_ = *known;
    isLinked_ = true;
  } else {
    AssetSharedUrlMapControl::Add(url_, filePath_);
  }
}

bool DownloadPath::IsBuiltIn() const { return WWWFile::Location::IsBuiltIn(version_); }
WWWFile::Location::List DownloadPath::Locations() const {
  return WWWFile::Location::CreateAuto(filePath_, url_, version_);
}
std::string DownloadPath::ToString() const {
  return Text::Format("{{url:\"{0}\", filePath:\"{1}\", version:\"{2}\", link:{3}, builtIn:{4}}}", url_, filePath_,
                      version_.value_or(""), isLinked_, IsBuiltIn());
}

void DownloadPath::SetUrl(std::string url, WWWFile::Version version) {
  url_ = std::move(url);
  version_ = std::move(version);
}
void DownloadPath::RemoveUrlSpace() { url_ = StringExtension::RemoveInPlaceCharArray(url_); }

DownloadPath::STATUS DownloadPath::CheckStatus(const std::string& url, const UrlCheckerCallback& urlChecker,
                                               std::set<std::string>* duplicationChecker) const {
  auto isHere = [&] { return WWWFile::FileExists(filePath_, version_); };
  if (isLinked_ && isHere()) return STATUS::Linked;
  if (urlChecker && !urlChecker(url)) return STATUS::InvalidUrl;
  if (duplicationChecker) {
    std::string path = filePath_;
    for (char& c : path) c = c == '\\' ? '/' : char(std::tolower(static_cast<unsigned char>(c)));
    if (!duplicationChecker->insert(url + "&" + path).second) return isLinked_ ? STATUS::Linked : STATUS::Duplicated;
  }
  return !isLinked_ && isHere() ? STATUS::AlreadyExists : STATUS::NotInstalled;
}

std::string DownloadPath::GetFileInstalledUri(const Shared<DownloadPath>& path, bool isRootSlash) {
  if (!path) return "";
  return path->IsBuiltIn() ? path->Locations().front().url : MakeFileUri::Rebuild(path->filePath_, isRootSlash);
}
void DownloadPath::ClearShared() { AssetSharedUrlMapControl::Close(); }

std::string TexturePath::ToString() const {
  return Text::Format("{{downloadPath:{0}, rawTexture:{1}}}", downloadPath ? downloadPath->ToString() : "",
                      rawTexture ? rawTexture->name : "");
}
