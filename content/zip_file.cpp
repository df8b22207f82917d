/*
 * Opens a zip archive read-only with libzip's consistency check, then reads one entry after
 * another wholly into memory and hands its name and bytes to the callback. A failure midway throws
 * after earlier entries have already been handed over.
 */
#include "content/zip_file.h"

#include <zip.h>

void ReadZip(const std::filesystem::path& path,
             const std::function<void(const std::string& path, std::string bytes)>& each) {
  struct Closer {
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* entry) const { zip_fclose(entry); }
  };
  std::unique_ptr<zip_t, Closer> archive(zip_open(path.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, nullptr));
  if (!archive) throw std::runtime_error(path.string() + " is no zip file, or damaged");
  for (zip_uint64_t i = 0; i < zip_uint64_t(zip_get_num_entries(archive.get(), 0)); ++i) {
    zip_stat_t about;
    std::unique_ptr<zip_file_t, Closer> entry(zip_fopen_index(archive.get(), i, 0));
    bool isKnown = zip_stat_index(archive.get(), i, 0, &about) == 0 && entry;
    std::string bytes(isKnown ? about.size : 0, '\0');
    if (!isKnown || zip_fread(entry.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()))
      throw std::runtime_error(fmt::format("{}: {}", path.string(), zip_strerror(archive.get())));
    // Entries of size 0, folders among them, are not passed on.
    if (!bytes.empty()) each(about.name, std::move(bytes));
  }
}
