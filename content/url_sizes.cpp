#include "content/url_sizes.h"

#include "content/index_file.h"
#include "content/paths.h"

namespace {

bool isOpened = false;
std::unordered_map<std::string, int64_t> sizes;  // bytes, by address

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
