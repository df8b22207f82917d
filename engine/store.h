#pragma once
#include "engine/std.h"

// Preferences.
namespace engine {

// One file, written to a ".bak" sibling and swapped in. Main thread.
class KeyStore {
 public:
  static std::unique_ptr<KeyStore> open(const std::filesystem::path&);  // a store of one's own beside the two below
  virtual ~KeyStore() = default;

  bool has(std::string_view key) const;
  int32_t getInt(std::string_view key, int32_t otherwise = 0) const;
  float getFloat(std::string_view key, float otherwise = 0) const;
  std::string getText(std::string_view key, std::string_view otherwise = "") const;

  void setInt(std::string_view key, int32_t);
  void setFloat(std::string_view key, float);
  void setText(std::string_view key, std::string_view);
  void remove(std::string_view key);
  void clear();
  bool save();  // also on pause and quit; false when the disk holds no more than before

 protected:
  using Entry = std::variant<int32_t, float, std::string>;
  std::map<std::string, Entry, std::less<>> entries_;
  virtual bool write() = 0;
};

KeyStore& preferences();
// Encrypted, mode 0600, never dumped or logged. Files that can't be read are moved aside, never overwritten.
KeyStore& secrets();

}  // namespace engine
