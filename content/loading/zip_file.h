#pragma once
#include "engine/std.h"

struct zip;

// Reads a zip file. Each call throws `Damaged` when the file is.
class ZipFile {
 public:
  struct Damaged : std::runtime_error {
    using runtime_error::runtime_error;
  };
  struct Entry {
    std::string name;  // a path; that of a folder ends with "/"
    int64_t size = 0;
  };
  explicit ZipFile(const std::filesystem::path&);

  const std::vector<Entry>& Entries() const { return entries_; }
  void Read(size_t entry, const std::function<bool(std::string_view part)>& take) const;  // false: no more
  std::string ReadAll(size_t entry) const;

 private:
  std::shared_ptr<zip> archive_;
  std::vector<Entry> entries_;
};
