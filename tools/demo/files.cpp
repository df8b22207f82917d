#include "tools/demo/files.h"

#include <fstream>

namespace fs = std::filesystem;

std::string demo::read(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

bool demo::writeIfNew(const fs::path& path, std::string_view content) {
  if (fs::exists(path) && read(path) == content) return false;
  fs::create_directories(path.parent_path());
  std::ofstream out(path, std::ios::binary);
  out.write(content.data(), std::streamsize(content.size()));
  if (!out.flush()) throw std::runtime_error("can't write " + path.string());
  return true;
}
