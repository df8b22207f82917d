#include "engine/resources.h"

#include <cxxabi.h>

#include <fstream>
#include <typeindex>

#include "engine/core.h"

namespace engine::Resources {

std::filesystem::path folder = Paths::project() / "resources";

namespace {

struct Entry {
  Shared<Asset> asset;  // of a missing file: its stand-in, made when somebody wants one
  bool missing = false;
};
using Entries = std::map<std::string, Entry, std::less<>>;

struct Kept {
  Reader reader;
  Entries entries;
};

std::unordered_map<std::type_index, Kept>& kept() {  // readers register before main begins
  static std::unordered_map<std::type_index, Kept> all;
  return all;
}

std::string nameOf(const std::type_info& asset) {  // "Clip"
  int failed = 0;
  std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(asset.name(), nullptr, nullptr, &failed), std::free);
  std::string name = failed ? asset.name() : text.get();
  return name.substr(name.rfind(':') + 1);
}

Entry read(const Kept& kind, const std::type_info& asset, std::string_view name) {
  Entry entry;
  try {
    entry.asset = kind.reader.read(name);
  } catch (const std::exception& e) {
    Log::write(LogLevel::Error, fmt::format("{} {} can't be used: {}", nameOf(asset), name, e.what()));
  }
  entry.missing = !entry.asset;
  return entry;
}

void nameIt(Asset& asset, std::string_view name) {  // sprites and clips are found by their file's name
  if (asset.name.empty()) asset.name = name.substr(name.rfind('/') + 1);
}

bool staysInside(const std::filesystem::path& name) {
  return name.is_relative() && std::find(name.begin(), name.end(), "..") == name.end();
}

}  // namespace

void know(const std::type_info& asset, Reader reader) { kept()[asset].reader = reader; }

Shared<Asset> load(const std::type_info& asset, std::string_view name, bool standIn) {
  auto& kind = kept()[asset];
  if (!kind.reader.read) throw std::logic_error(fmt::format("nobody reads files for a {}", nameOf(asset)));
  auto at = kind.entries.find(name);
  if (at == kind.entries.end()) {
    auto entry = read(kind, asset, name);  // may load others of its kind
    at = kind.entries.insert_or_assign(std::string(name), std::move(entry)).first;
    if (at->second.asset) nameIt(*at->second.asset, name);
  }
  auto& entry = at->second;
  if (!entry.missing) return entry.asset;
  if (!standIn) return nullptr;
  if (!entry.asset) {
    Core::informOnce(fmt::format("{} {} has a stand-in", nameOf(asset), name));
    entry.asset = kind.reader.standIn(name);
    nameIt(*entry.asset, name);
  }
  return entry.asset;
}

std::vector<Shared<Asset>> loaded(const std::type_info& asset) {
  std::vector<Shared<Asset>> all;
  for (auto& [name, entry] : kept()[asset].entries)
    if (!entry.missing) all.push_back(entry.asset);
  return all;
}

void unloadUnused() {
  for (bool dropped = true; dropped;) {  // an asset may have held others: a sprite its texture
    dropped = false;
    for (auto& [type, kind] : kept())
      for (auto at = kind.entries.begin(); at != kind.entries.end();) {
        auto& entry = at->second;
        bool unused = entry.asset.use_count() == 1;
        dropped |= unused;
        if (unused && entry.missing) entry.asset = nullptr;
        at = unused && !entry.missing ? kind.entries.erase(at) : std::next(at);
      }
  }
}

void forget(const Asset& asset) {
  for (auto& [type, kind] : kept())
    std::erase_if(kind.entries, [&](auto& entry) { return entry.second.asset.get() == &asset; });
}

std::filesystem::path file(std::string_view nameWithExtension) {
  std::filesystem::path name(nameWithExtension);
  if (!staysInside(name)) return {};
  for (auto& above : {folder, Paths::shipped()}) {
    std::error_code ignored;
    if (auto path = above / name; std::filesystem::is_regular_file(path, ignored)) return path;
  }
  return {};
}

std::optional<std::string> text(std::string_view name) {
  auto path = file(name);
  std::ifstream in(path, std::ios::binary);
  if (path.empty() || !in) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(in), {});
}

static At forgetAll{At::Reset, 100, [] {
                      for (auto& [type, kind] : kept()) kind.entries.clear();
                    }};

}  // namespace engine::Resources
