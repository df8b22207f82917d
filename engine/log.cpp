/*
 * Writes messages to stderr and to a log file if one is open, and passes them to the receivers of
 * Log::written on the main thread. Log::write works from other threads too; their lines wait in
 * untold until Core::tellLog hands them on. The mutex guards the file, the hush flag and that
 * list, while the error list and the rest belong to the main thread without a lock.
 */
#include <cstdio>

#include "engine/core.h"

namespace engine {

Event<LogLevel, const std::string&, const std::string&> Log::written;

namespace {

struct Line {
  LogLevel level;
  std::string text, stack;
};

// Set while statics are initialised, so the thread that does this counts as the main one.
const auto mainThread = std::this_thread::get_id();

std::mutex mutex;  // for what follows
std::FILE* file = nullptr;
bool isHushed = false;
std::vector<Line> untold;  // by other threads

// Main thread only.
std::vector<std::string> errors;
std::unordered_set<std::string> informed;
bool telling = false;

void tell(const Line& line) {
  // Stands before the check of telling, so an error logged by a receiver is still recorded.
  if (line.level == LogLevel::Error)
    errors.push_back(line.stack.empty() ? line.text : fmt::format("{} in {}", line.text, line.stack));
  if (telling) return;  // a receiver that logs isn't told about that
  telling = true;
  Core::guard("Log::written", [&] { Log::written(line.level, line.text, line.stack); });
  telling = false;
}

}  // namespace

void Log::write(LogLevel level, std::string_view text, std::string_view stack) {
  // The level's value is the index, so the order must follow LogLevel.
  static constexpr std::string_view names[] = {"info", "warning", "error"};
  Line line{level, std::string(text), std::string(stack)};
  auto shown = fmt::format("{}: {}{}{}", names[size_t(level)], text, stack.empty() ? "" : " in ", stack);
  // Keeps each message on one line of the log; receivers get the text with its line breaks.
  std::replace(shown.begin(), shown.end(), '\n', ' ');
  shown += '\n';
  bool onMain = std::this_thread::get_id() == mainThread;
  {
    std::lock_guard lock(mutex);
    // Without throwing: either may lie on a full disk, and many log in a catch block.
    if (!isHushed || level == LogLevel::Error) std::fputs(shown.c_str(), stderr);
    if (file) std::fputs(shown.c_str(), file);
    if (file) std::fflush(file);
    if (!onMain) untold.push_back(line);
  }
  // After the lock is released: a receiver may log, and locking this mutex twice on one thread
  // would hang.
  if (onMain) tell(line);
}

void Core::openLog(const std::filesystem::path& folder) {
  std::lock_guard lock(mutex);
  if (file) std::fclose(file);
  // Empties an earlier log. If opening fails, file is null and write skips it.
  file = std::fopen((folder / "log.txt").c_str(), "w");
  untold.clear();
  engine::errors.clear();
  informed.clear();
}

void Core::hushLog() {
  std::lock_guard lock(mutex);
  isHushed = true;
}

void Core::tellLog() {
  std::vector<Line> lines;
  {
    std::lock_guard lock(mutex);
    // Swapped out so that receivers run without the lock; what other threads log meanwhile waits
    // for the next call.
    std::swap(lines, untold);
  }
  for (auto& line : lines) tell(line);
}

void Core::informOnce(const std::string& text) {
  if (informed.insert(text).second) Log::write(LogLevel::Info, text);
}

const std::vector<std::string>& Core::errors() { return engine::errors; }

// Call it only inside a catch block: the bare throw below picks up the current exception, and
// without one it would end the program.
void Core::logFailure(const Component* c, std::string_view hook) {
  auto where = std::string(hook);
  if (c) {
    // It may have destroyed itself, and what it lay in. The memory stays until the frame's end.
    std::string path;
    for (auto o = c->object_.p_; o; o = o->node_->parent.p_) path = path.empty() ? o->name : o->name + "/" + path;
    where = fmt::format("{}: {}.{}", path, c->typeOf().name, hook);
  }
  try {
    throw;
  } catch (const std::exception& e) {
    Log::write(LogLevel::Error, e.what(), where);
  } catch (...) {
    Log::write(LogLevel::Error, "something that is no exception was thrown", where);
  }
}

}  // namespace engine
