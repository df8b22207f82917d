/*
 * Puts together a path from its root folder and the words below it, and cuts such a folder out of
 * other paths.
 */
#include "content/local_path.h"

std::string LocalPath::Text() const {
  std::string text;
  if (root_ == Persistent) text = Paths::persistent().string();
  if (root_ == Cache) text = Paths::cache().string();
  if (root_ == Shipped) text = Paths::shipped().string();
  return text.append(below_.data(), size_);
}

std::string LocalPath::Below(std::string path) const {
  auto folder = Text();
  // The search resumes where it erased, so copies side by side all go.
  for (size_t at = 0; (at = path.find(folder, at)) != path.npos;) path.erase(at, folder.size());
  return path;
}
