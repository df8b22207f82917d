/*
 * Opens a zip archive with libzip, lists its entries once, and unpacks an entry in parts of at
 * most 16 KiB that go to a callback. An entry's number is its position in the archive and in
 * Entries() alike.
 */
#include "content/loading/zip_file.h"

#include <zip.h>

ZipFile::ZipFile(const std::filesystem::path& path) {
  int code = 0;
  // Opened only for reading, so the deleter discards the archive instead of writing it back.
  archive_.reset(zip_open(path.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code), zip_discard);
  if (!archive_) {
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    std::string text = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw Damaged(text);
  }
  for (zip_uint64_t i = 0; i < zip_uint64_t(zip_get_num_entries(archive_.get(), 0)); ++i) {
    zip_stat_t about;
    if (zip_stat_index(archive_.get(), i, 0, &about) != 0) throw Damaged(zip_strerror(archive_.get()));
    entries_.push_back({about.name, int64_t(about.size)});
  }
}

void ZipFile::Read(size_t entry, const std::function<bool(std::string_view part)>& take) const {
  std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(archive_.get(), entry, 0), zip_fclose);
  if (!file) throw Damaged(zip_strerror(archive_.get()));
  std::array<char, 16 * 1024> buffer;
  // 0 is the end of the entry and stops the loop; an error is negative and so gets into the body.
  while (auto size = zip_fread(file.get(), buffer.data(), buffer.size())) {
    if (size < 0) throw Damaged(fmt::format("{}: {}", entries_[entry].name, zip_file_strerror(file.get())));
    if (!take({buffer.data(), size_t(size)})) return;
  }
}

std::string ZipFile::ReadAll(size_t entry) const {
  std::string all;
  all.reserve(size_t(entries_[entry].size));
  Read(entry, [&](std::string_view part) { return all += part, true; });
  return all;
}
