#include "tools/demo/files.h"

#include <fstream>

namespace fs = std::filesystem;

std::string demo::read(const fs::path& path) {
  std::ifstream in(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}

engine::Pixels demo::pixelsIn(const fs::path& path) {
  auto bytes = read(path);
  auto pixels = engine::readPicture(std::as_bytes(std::span(bytes)));
  if (!pixels) throw std::runtime_error(fmt::format("{} is no picture", path.string()));
  return std::move(*pixels);
}

bool demo::writeIfNew(const fs::path& path, std::string_view content) {
  if (fs::exists(path) && read(path) == content) return false;
  fs::create_directories(path.parent_path());
  std::ofstream out(path, std::ios::binary);
  out.write(content.data(), std::streamsize(content.size()));
  if (!out.flush()) throw std::runtime_error("can't write " + path.string());
  return true;
}

std::string_view demo::trimmed(std::string_view text) {
  auto first = text.find_first_not_of(" \t\r");
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

std::vector<std::string_view> demo::split(std::string_view line, char separator) {
  std::vector<std::string_view> parts;
  for (size_t from = 0; from <= line.size();) {
    size_t to = std::min(line.find(separator, from), line.size());
    parts.push_back(trimmed(line.substr(from, to - from)));
    from = to + 1;
  }
  return parts;
}
