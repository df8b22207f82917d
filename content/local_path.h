#pragma once
#include "engine/app.h"

// A folder or file with a fixed place on the device. Where its root lies is known only when the game runs, so the whole
// path is made when it is asked for.
//   std::string file = PATH_FOLDER_IMAGE + name;
class LocalPath {
 public:
  enum Root : uint8_t { Nowhere, Persistent, Cache, Shipped };  // the folders of engine's Paths

  constexpr LocalPath() = default;  // the empty text
  constexpr explicit LocalPath(Root root) : root_(root) {}
  consteval LocalPath operator+(const char* word) const {
    LocalPath longer = *this;
    while (*word) longer.below_[longer.size_++] = *word++;
    return longer;
  }

  operator std::string() const { return Text(); }
  std::string Text() const;
  std::string Below(std::string path) const;  // without this folder, wherever it stands in the path

 private:
  Root root_ = Nowhere;
  uint8_t size_ = 0;
  std::array<char, 62> below_{};
};

inline std::string operator+(const LocalPath& folder, const std::string& name) { return folder.Text() + name; }
