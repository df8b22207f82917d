#include "tools/demo/packs.h"

#include <zip.h>

#include "content/start/packs.h"
#include "tools/demo/files.h"

namespace demo {

namespace fs = std::filesystem;

// In memory, because the library would give a new file another name first.
std::string zipOf(const std::vector<std::pair<std::string, std::string>>& files) {
  constexpr zip_uint16_t someDate = 0x5821, noTime = 0;  // 2024-01-01
  auto check = [](bool isGood) {
    if (!isGood) throw std::runtime_error("a pack can't be made");
  };
  zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_source_keep(target);
  zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, nullptr);
  check(archive);
  for (auto& [path, content] : files) {
    auto source = zip_source_buffer(archive, content.data(), content.size(), 0);
    auto entry = zip_file_add(archive, path.c_str(), source, ZIP_FL_ENC_UTF_8);
    check(entry >= 0);
    zip_set_file_compression(archive, zip_uint64_t(entry), ZIP_CM_STORE, 0);  // pictures and sounds are packed already
    zip_file_set_dostime(archive, zip_uint64_t(entry), noTime, someDate, 0);
  }
  check(zip_close(archive) == 0 && zip_source_open(target) == 0);
  zip_source_seek(target, 0, SEEK_END);
  std::string bytes(size_t(zip_source_tell(target)), '\0');
  zip_source_seek(target, 0, SEEK_SET);
  check(zip_source_read(target, bytes.data(), bytes.size()) == zip_int64_t(bytes.size()));
  zip_source_close(target);
  zip_source_free(target);
  return bytes;
}

void writePacks(const fs::path& folder, const std::vector<PackedFile>& files, size_t packSize) {
  fs::create_directories(folder);
  DownloadPackData packs;
  for (size_t i = 0; i < files.size();) {
    std::vector<std::pair<std::string, std::string>> contents;
    for (size_t size = 0; i + contents.size() < files.size() && size < packSize;
         size += contents.back().second.size()) {
      auto& file = files[i + contents.size()];
      contents.emplace_back(file.path, read(file.source));
      if (file.isReversed) std::ranges::reverse(contents.back().second);
      packs.UrlMap.emplace_back(file.url, file.path);
    }
    auto pack = zipOf(contents);
    writeIfNew(folder / DownloadPackData::PackName(packs.PackFileCount++), pack);
    packs.PackFileSize += int64_t(pack.size());
    i += contents.size();
  }
  for (int old = packs.PackFileCount; fs::remove(folder / DownloadPackData::PackName(old)); old++) continue;
  writeIfNew(folder / "download.json", toText(packs));
}

}  // namespace demo
