/*
 * Turns each log entry other than Info into a text record and appends it to one file per run. Open
 * subscribes OnLog, which gets its text from GetErrorComment; that builds the record in a shared
 * buffer out of the message, the stack and a list of small functions, and charges it to a fixed
 * budget. File name, start time and budget are set by the first Open, before the subscription, so
 * that no entry arrives without a file to go to.
 */
#include "app/debug_control.h"

#include <sys/utsname.h>

#include <fstream>

#include "app/restart.h"
#include "app/scenes/scene_control.h"
#include "content/loading/www_file.h"
#include "content/start/asset_control.h"
#include "net/version.h"

namespace {

// A reset of the game keeps the file and its budget.
bool isOpened = false, isFirstOpen = true;
// The clock's reading at the first Open, from which the play time is counted.
int64_t logPlayTimeMs = 0;
// errorLog is the buffer that Append writes to; each record clears and reuses it.
std::string errorLogFilePath, errorLog;
// Records that may still be made. It is 0 until OpenOnetime, so GetErrorComment returns an empty
// text before that.
int32_t errorLogLimit = 0;

template <class... A>
void Append(fmt::format_string<A...> text, A&&... values) {
  fmt::format_to(std::back_inserter(errorLog), text, std::forward<A>(values)...);
}

DateTime UtcNow() { return DateTime(1970, 1, 1) + std::chrono::milliseconds(Time::unixMs()); }
float MegaBytes(int64_t bytes) { return float(bytes) / 1024 / 1024; }

// Levels other than Warning are told apart by the stack alone: with one it is an "Exception",
// without one an "Error".
std::string_view TypeName(LogLevel level, const std::string& stackTrace) {
  if (level == LogLevel::Warning) return "Warning";
  return stackTrace.empty() ? "Error" : "Exception";
}

// --- What the game was doing, a line or more each.

void AppendDevice() {
  // Zeroed, so that the fields read as empty texts if uname fails.
  utsname system{};
  uname(&system);
  Append("\r\n* version:{}, os:{}, device:{}, type:Desktop, name:{}", VersionControl::VersionStringDevelopment(),
         system.sysname, system.machine, system.nodename);
}
void AppendAssets() {
  Append("\r\n* asset:{}, i:{}", VersionControl::VersionClientApi(), AssetControl::InstalledAssetVersion());
}
void AppendUser() {
  auto user = preferences().getText("User_Id");
  Append("\r\n* user:{}", user.empty() ? "null" : user);
}
// Both readings are in milliseconds: a difference of 2500 is written as 2.5 sec.
void AppendPlayTime() { Append("\r\n* playtime:{} sec", float(Time::microseconds() / 1000 - logPlayTimeMs) * 0.001f); }
void AppendCache() {
  auto& cache = WWWFile::RamCacheMap();
  Append("\r\n* wwwfile.ramcache size:{} MB, count:{}, commited:{}", cache ? MegaBytes(cache->WeightCurrent) : 0,
         cache ? cache->Count() : 0, cache ? cache->CommitCount() : 0);
}
void AppendWorkers() {
  // Indexed by the worker's state, so the order has to match its values 0, 1 and 2.
  constexpr const char* states[] = {"Sleep", "Wait", "Run"};
  for (size_t i = 0; i < WWWFile::LoadWorkers().size(); ++i) {
    auto& worker = WWWFile::LoadWorkers()[i];
    Append("\r\n* wwwfile.worker[{}]:{}", i, worker ? states[worker->state] : "null");
  }
  if (!WWWFile::LoadWorkers().empty()) Append("\r\n* wwwfile.worker(solo):{}", WWWFile::SoloList().size());
}

// The order here is the order in the record. Each entry runs in a try of its own, so one that
// throws costs at most the rest of its own text.
constexpr void (*circumstances[])() = {
    [] { Append("\r\n* date(utc):{}", UtcNow().ToString()); },           AppendDevice, AppendAssets,
    [] { Append("\r\n* scene:{}", ToString(SceneControl::SceneId())); }, AppendUser,   AppendPlayTime,
    [] { Append("\r\n* restart:{}", Restart::Generation()); },           AppendCache,  AppendWorkers,
};

void AppendStack(const std::string& stackTrace) {
  Append("\r\n* callstack:");
  std::istringstream lines(stackTrace);
  std::string line;
  // Empty lines are skipped but counted: "a", an empty line and "b" become [0] a and [2] b.
  for (int i = 0; std::getline(lines, line); ++i)
    if (!line.empty()) Append("\r\n    [{}] {}", i, line);
}

// An error log that can't be written loses the record; complaining about that would only bring the next one.
void OnLog(LogLevel level, const std::string& message, const std::string& stackTrace) {
  if (level == LogLevel::Info) return;
  auto comment = DebugControl::GetErrorComment(message, stackTrace, level);
  // The stream lives for this statement only, so each record is flushed and the file closed before
  // the game goes on, and a crash soon after doesn't take it along.
  if (!comment.empty()) std::ofstream(errorLogFilePath, std::ios::app | std::ios::binary) << comment;
}
// Kept under a name so that Close removes the very delegate that Open added.
const Delegate<void(LogLevel, const std::string&, const std::string&)> LogCallback = OnLog;

}  // namespace

void DebugControl::Open() {
  // Without this, a second Open would subscribe the callback twice and write each entry double.
  Close();
  isOpened = true;
  if (std::exchange(isFirstOpen, false)) OpenOnetime();
  Log::written.add(LogCallback);
}

void DebugControl::Close() {
  if (std::exchange(isOpened, false)) Log::written.remove(LogCallback);
}

bool DebugControl::IsOpened() { return isOpened; }
const std::string& DebugControl::ErrorLogFilePath() { return errorLogFilePath; }

void DebugControl::OpenOnetime() {
  DateTime now = UtcNow();
  logPlayTimeMs = Time::microseconds() / 1000;
  errorLogFilePath = fmt::format("{}/zv_error.{}.{}.{}.{}.{}.{}.txt", Paths::cache().string(), now.Year(), now.Month(),
                                 now.Day(), now.Hour(), now.Minute(), now.Second());
  errorLog.reserve(1024);
  errorLogLimit = 200;
}

std::string DebugControl::GetErrorComment(const std::string& message, const std::string& stackTrace, LogLevel level) {
  if (errorLogLimit < 1) return "";
  // Direct callers spend from the same budget as the log does. An empty text tells them that it is
  // used up.
  --errorLogLimit;
  errorLog.clear();
  Append("\r\n----------\r\n* state:{}\r\n* log:{}", TypeName(level, stackTrace), message);
  AppendStack(stackTrace);
  for (auto append : circumstances) try {
      append();
    } catch (const std::exception&) {  // the rest of the record is worth having
    }
  Append("\r\n");
  return errorLog;
}

void DebugControl::CaptureWWWFileRamUsage() {
  std::string text;
  if (auto& cache = WWWFile::RamCacheMap()) {
    auto out = std::back_inserter(text);
    fmt::format_to(out, "count:{}/{}, weight:{}/{} MB\n", cache->Count(), cache->Capacity,
                   MegaBytes(cache->WeightCurrent), MegaBytes(cache->WeightCapacity));
    int32_t number = 0;
    // Entries in use are marked c, those without references u: the first one, held twice, reads
    // "c[0, r:2]:" and its key.
    for (auto& entry : cache->GetEnumerator())
      fmt::format_to(out, "{}[{}, r:{}]:{}\n", entry->RefCount > 0 ? 'c' : 'u', number++, entry->RefCount, entry->Key);
  }
  // Written as Info, which OnLog passes over, so this neither reaches the error file nor costs
  // budget. Without a cache the text is empty.
  Log::write(LogLevel::Info, text);
}
