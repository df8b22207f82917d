#include "tools/demo/write.h"

#include <thread>

#include "data/records/core.h"
#include "foundation/gzip.h"
#include "net/cipher_simple.h"
#include "tools/demo/files.h"

namespace demo {

namespace {

namespace fs = std::filesystem;

std::string textOf(const RecordTable& table, const RecordTable::Records& rows) {
  std::string text;
  auto out = jsonWriter(text);
  out->open(false);
  for (auto& row : rows) table.kind.tell(row.get(), *out);
  out->close();
  return text;
}

template <class Work>  // takes an index
void onAllCores(size_t count, Work work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failure;
  std::mutex mutex;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
    threads.emplace_back([&] {
      try {
        for (size_t at; (at = next++) < count;) work(at);
      } catch (...) {
        std::lock_guard lock(mutex);
        failure = std::current_exception();
      }
    });
  threads.clear();
  if (failure) std::rethrow_exception(failure);
}

// The versions of the files that lie in the folder.
class Made {
 public:
  explicit Made(const fs::path& folder) : path_(folder / "made.json") {
    if (fs::exists(path_)) versions_ = Json::parse(read(path_));
  }
  bool has(const std::string& name, const File& file) const {
    auto* version = versions_.find(name);
    return version && *version == Json(file.version()) && fs::exists(path_.parent_path() / name);
  }
  void save(const std::map<std::string, File>& files) const {
    Json::Object versions;
    for (auto& [name, file] : files) versions.emplace_back(name, file.version());
    writeIfNew(path_, Json(std::move(versions)).text());
  }

 private:
  fs::path path_;
  Json versions_ = Json::Object{};
};

void writeFiles(const std::map<std::string, File>& files, const fs::path& folder) {
  Made made(folder);
  struct Alike {  // one is made, the others are links
    const File* file;
    std::vector<fs::path> paths;
  };
  std::map<std::string, Alike> missing;
  for (auto& [name, file] : files)
    if (!made.has(name, file)) {
      auto& alike = missing[fs::path(name).extension().string() + file.description + file.variant];
      alike.file = &file;
      alike.paths.push_back(folder / name);
    }
  std::vector<const Alike*> work;
  for (auto& [what, alike] : missing) work.push_back(&alike);
  onAllCores(work.size(), [&](size_t i) {
    auto& paths = work[i]->paths;
    for (auto& path : paths) {
      fs::create_directories(path.parent_path());
      fs::remove(path);  // it may be a link to what others still are
    }
    work[i]->file->write(paths[0]);
    for (size_t other = 1; other < paths.size(); other++) fs::create_hard_link(paths[0], paths[other]);
  });
  made.save(files);
}

std::string sizesOf(const std::map<std::string, File>& files, const fs::path& folder) {
  Json::Object sizes;
  for (auto& [name, file] : files)
    if (!name.starts_with("shipped/"))
      sizes.emplace_back(fmt::format("{}{}?{}", contentAddress, name, file.version()), fs::file_size(folder / name));
  return CipherSimple::encrypt(Json(std::move(sizes)).text());
}

// What the game may download: {"version": N, "context": {name: {"file": address, "version": n}}}.
class AssetList {
 public:
  explicit AssetList(const fs::path& folder) : folder_(folder) {
    if (fs::exists(folder / "assets.json")) former_ = Json::parse(read(folder / "assets.json"));
  }
  void add(std::string_view table, std::string_view content) {
    auto file = fmt::format("table/{}.bin", table);
    bool isNew = writeIfNew(folder_ / file, content);
    auto* before = former_["context"][table]["version"].as<int64_t>();
    int64_t version = before ? *before + isNew : 1;
    hasChanged_ |= !before || isNew;
    addEntry(table, fmt::format("{}{}?v={}", contentAddress, file, version), version);
  }
  void addEntry(std::string_view name, std::string address, int64_t version) {
    context_.emplace_back(name, Json::Object{
                                    {"file",    std::move(address)},
                                    {"version", version           }
    });
  }
  void save() const {
    auto* before = former_["version"].as<int64_t>();
    Json::Object list{
        {"version", (before ? *before : 0) + hasChanged_},
        {"context", context_                            }
    };
    writeIfNew(folder_ / "assets.json", Json(std::move(list)).text());
  }

 private:
  const fs::path& folder_;
  Json former_ = Json::Object{};
  Json::Object context_;
  bool hasChanged_ = false;
};

std::string shippedConfiguration(const World& world) {
  auto text = [](auto& value) { return value ? toText(*value) : std::string(); };
  std::vector<ShippedRow> rows;
  for (auto& row : world.all<GameConfigData>())
    rows.push_back({std::to_string(row->code32), row->stringValue, text(row->integerValue), text(row->floatValue),
                    text(row->booleanValue)});
  const ShippedColumn columns[] = {
      {ShippedColumn::Skipped},
      {ShippedColumn::Number, "code"},
      {ShippedColumn::Text, "stringValue"},
      {ShippedColumn::Number, "integerValue"},
      {ShippedColumn::Number, "floatValue"},
      {ShippedColumn::Number, "booleanValue"},
  };
  return shippedTable(columns, rows);
}

}  // namespace

std::string masterTableFile(const RecordTable& table, const RecordTable::Records& rows) {
  return GZipCompressor::Compress(CipherSimple::encrypt(textOf(table, rows)));
}

void writeWorld(const World& world, const fs::path& folder) {
  CipherSimple::open();
  writeFiles(world.files, folder);

  auto& tables = RecordTables();
  std::vector<std::string> contents(tables.size()), texts(tables.size());
  onAllCores(tables.size(), [&](size_t i) {
    auto& rows = world.rows(tables[i].name);
    contents[i] = masterTableFile(tables[i], rows);
    texts[i] = fmt::format("\"{}\":{}", tables[i].name, textOf(tables[i], rows));
  });
  for (auto& [name, content] : world.others) texts.push_back(fmt::format("\"{}\":{}", name, content.text()));
  writeIfNew(folder / "world.json", fmt::format("{{{}}}", fmt::join(texts, ",\n")));

  writeIfNew(folder / "shipped/Data/game_config_builtin", shippedConfiguration(world));
  auto known = world.all<LocaleData>();
  std::erase_if(known, [](auto& text) { return text->code32 >= firstOwnText; });
  writeIfNew(folder / "shipped/Data/locale_builtin", shippedTexts(known));
  writeIfNew(folder / "shipped/Data/language_builtin", shippedLanguages(world.all<LanguageData>()));

  AssetList list(folder);
  for (size_t i = 0; i < tables.size(); i++) list.add(tables[i].name, contents[i]);
  list.add("AssetURLData", sizesOf(world.files, folder));
  list.addEntry("CdnAddress", std::string(contentAddress), 1);
  list.addEntry("AssetPackData", fmt::format("{}packs", contentAddress), 1);
  list.save();  // last: what it names is there
}

}  // namespace demo
