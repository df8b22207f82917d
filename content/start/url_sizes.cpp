#include "content/start/url_sizes.h"

#include "content/paths.h"
#include "content/ports.h"
#include "content/stored/index_file.h"
#include "data/ports.h"
#include "foundation/format.h"

namespace {

bool isOpened = false;
std::unordered_map<std::string, int64_t> sizes;  // bytes, by address

const ContentControl control{"URLsControl", &URLsControl::Open, &URLsControl::Close};

}  // namespace

void URLsControl::Open() {
  LoadUrlMap();
  isOpened = true;
}
void URLsControl::Close() { isOpened = false; }
bool URLsControl::IsOpened() { return isOpened; }

void URLsControl::LoadUrlMap() {
  sizes.clear();
  for (auto& [url, size] : IndexFile::Read(AssetPathControl::PATH_FILE_ASSET_URL_V2).value_or(Json::Object()))
    if (auto bytes = size.as<int64_t>()) sizes[url] = *bytes;
}

int64_t URLsControl::GetFileSize(const Shared<DownloadPath>& path) {
  auto found = path ? sizes.find(path->Url()) : sizes.end();
  return found == sizes.end() ? 0 : found->second;
}
int64_t URLsControl::CalcFileSize(const std::vector<Shared<DownloadPath>>& paths) {
  int64_t sum = 0;
  for (auto& path : paths) sum += GetFileSize(path);
  return sum;
}

float URLsControl::ToMegabytes(int64_t bytes) { return float(bytes) / (1 << 20); }
std::string URLsControl::SizeMessage(int32_t popupCode, int64_t bytes) {
  constexpr std::string_view size = "{0}";
  auto message = ContentPorts::PopupMessage(popupCode);
  for (size_t at = 0; (at = message.find(size, at)) != message.npos;) message.replace(at, size.size(), "{0:F1}");
  return Text::Format(message, ToMegabytes(bytes));
}
