#include "app/overlays/emblem_info.h"

#include "app/overlays/loading_indicator.h"
#include "content/loading/www_file.h"
#include "content/paths.h"
#include "content/stored/safe_file.h"
#include "foundation/collections/sort.h"
#include "foundation/csv.h"
#include "foundation/log.h"
#include "foundation/record.h"
#include "ui/engine_extension.h"

namespace fs = std::filesystem;
using Emblems = std::vector<Shared<EmblemInfo>>;

namespace {

// The list is a small file: three lines that are kept as they are, then one line an emblem.
struct State {
  std::string folder, csv;  // of the pictures; the list
  std::array<std::string, 3> header;
  Emblems order;
  bool isLoaded = false;
} state;

struct Row {
  std::string id;
  int32_t code = -1;
  int16_t index = -1;
  std::string url;
  static const JsonFields& Fields();
};
const JsonFields& Row::Fields() {
  static const JsonFields list = jsonFields<Row>({
      {"id",    &Row::id   },
      {"code",  &Row::code },
      {"index", &Row::index},
      {"url",   &Row::url  }
  });
  return list;
}

std::string TakeLine(std::string_view& text) {
  auto line = text.substr(0, text.find('\n'));
  text.remove_prefix(std::min(line.size() + 1, text.size()));
  if (line.ends_with('\r')) line.remove_suffix(1);
  return std::string(line);
}

Emblems ReadList(std::string_view text) {  // throws for a line that isn't one
  using enum TypeUtility::CsvToJsonParseInfo::TYPE;
  for (auto& line : state.header) line = TakeLine(text);
  auto json = TypeUtility::CsvToJson(text,
                                     {
                                         {"id",    String},
                                         {"code",  Plain },
                                         {"index", Plain },
                                         {"url",   String}
  },
                                     false, 0, 0);
  Emblems emblems;
  for (auto& row : fromText<std::vector<Row>>(*json))
    if (auto emblem = std::make_shared<EmblemInfo>(row.id, row.code, row.index, row.url); emblem->IsValid())
      emblems.push_back(emblem);
  return emblems;
}

std::string CellOf(const std::string& text) {
  if (text.find_first_of(",\"") == text.npos) return text;
  std::string cell = "\"";
  for (char letter : text) cell += letter == '"' ? "\"\"" : std::string(1, letter);
  return cell + "\"";
}

std::string WriteList(const Emblems& emblems) {
  std::string text;
  for (auto& line : state.header) text += line + "\n";
  for (size_t i = 0; i < emblems.size(); ++i)
    text +=
        fmt::format("{},{},{},{}\n", CellOf(emblems[i]->id), emblems[i]->code, i, CellOf(emblems[i]->emblemImageUrl));
  return text;
}

void SortByIndex(Emblems& emblems) {
  StableSort(emblems, [](auto& l, auto& r) { return l->index - r->index; });
}

Task ShowAroundWheel(Shared<CancellableSignal> signal) {
  std::vector<Shared<DownloadPath>> pictures;
  for (auto& emblem : state.order) pictures.push_back(emblem->DownloadPath());
  co_await LoadingIndicator::OnLoadEmblems(signal, std::move(pictures));
}

Task Build(Shared<CancellableSignal> signal) {
  std::error_code failure;
  fs::create_directories(fs::path(state.csv).parent_path(), failure);
  if (failure) DebugX::LogWarning("{0}: {1}", state.csv, failure.message());

  auto file = fs::exists(state.csv, failure) ? state.csv : EngineExtension::ToBuiltInPath(state.csv);
  auto load = WWWFile::LoadFrom_File(WWWFile::TYPE::Bytes, file, {}, 0, WWWFile::ORDER::Default, {});
  co_await until([load] { return load->Value()->IsDone; });
  if (CancellableSignal::IsCanceled(signal)) co_return;
  auto& loaded = *load->Value();
  if (!loaded.IsSucceed) {
    DebugX::LogWarning("BUILTIN_EMBLEM_LOAD_FAILED:{0}, EXCEPT:{1}", loaded.Error, loaded.Except);
    co_return;
  }

  try {
    state.order = ReadList(*loaded.Bytes());
  } catch (const std::exception& error) {  // the next version of the tables writes it anew
    DebugX::LogWarning("{0}: {1}", file, error);
    co_return;
  }
  SortByIndex(state.order);
  for (size_t i = 0; i < state.order.size(); ++i) state.order[i]->index = int32_t(i);
  co_await nextFrame();
  if (CancellableSignal::IsCanceled(signal)) co_return;
  co_await ShowAroundWheel(signal);
  if (!CancellableSignal::IsCanceled(signal)) state.isLoaded = true;
}

bool Save(const Emblems& emblems, const std::optional<std::string>& version) {
  if (WWWFile::FileExists(state.csv, version)) return true;
  try {
    fs::create_directories(fs::path(state.csv).parent_path());
    SafeFile::Write(state.csv, WriteList(emblems));
  } catch (const std::exception& error) {
    DebugX::LogWarning("{0}: {1}", state.csv, error);
    return false;
  }
  try {
    if (version) SafeFile::Write(WWWFile::MakeVersionPath(state.csv), *version);
  } catch (const std::exception& error) {
    DebugX::LogWarning("{0}: {1}", state.csv, error);
  }
  return true;
}

Task Update(Shared<CancellableSignal> signal, std::optional<std::string> version, Emblems emblems,
            std::function<void()> done) {
  SortByIndex(emblems);
  if (!Save(emblems, version)) co_return;
  co_await nextFrame();
  if (CancellableSignal::IsCanceled(signal)) co_return;
  state.order = std::move(emblems);
  co_await ShowAroundWheel(signal);
  if (!CancellableSignal::IsCanceled(signal)) done();
}

}  // namespace

EmblemInfo::EmblemInfo(std::string id, int32_t code, int16_t index, std::string emblemImageUrl)
    : id(std::move(id)), code(code), index(index), emblemImageUrl(std::move(emblemImageUrl)) {}

const Shared<DownloadPath>& EmblemInfo::DownloadPath() const {
  if (!path_) path_ = AssetPathControl::ToImagePath(emblemImageUrl, state.folder, std::to_string(code));
  return path_;
}

const Emblems& EmblemInfo::OrderList() { return state.order; }
bool EmblemInfo::IsLoaded() { return state.isLoaded; }
void EmblemInfo::SetPaths(std::string folder, std::string csv) {
  state.folder = std::move(folder);
  state.csv = std::move(csv);
}

void EmblemInfo::BuildEmblemsRuntime(Shared<CancellableSignal> signal) {
  state.isLoaded = false;
  CoroutineTaskManager::AddTask(Build(std::move(signal)));
}
void EmblemInfo::UpdateNewEmblems(Shared<CancellableSignal> signal, std::optional<std::string> csvVer,
                                  Emblems newEmblems, std::function<void()> callback) {
  CoroutineTaskManager::AddTask(
      Update(std::move(signal), std::move(csvVer), std::move(newEmblems), std::move(callback)));
}
