#include <cstdio>

#include "engine/core.h"

namespace engine {

Event<LogLevel, const std::string&, const std::string&> Log::written;

namespace {

std::mutex mutex;
std::vector<std::string> errors;

std::string pathTo(const Object* object) { return object ? object->path() : ""; }

}  // namespace

void Log::write(LogLevel level, std::string_view text, std::string_view stack) {
  static constexpr std::string_view names[] = {"info", "warning", "error"};
  auto line = fmt::format("{}: {}{}{}\n", names[size_t(level)], text, stack.empty() ? "" : " in ", stack);
  std::lock_guard lock(mutex);
  std::fputs(line.c_str(), stderr);
  if (level == LogLevel::Error) errors.push_back(line);
  written(level, std::string(text), std::string(stack));
}

const std::vector<std::string>& Core::errors() { return engine::errors; }

void Core::logFailure(const Component* c, std::string_view hook) {
  auto where = c ? fmt::format("{}: {}.{}", pathTo(c->object_.p_), c->typeOf().name, hook) : std::string(hook);
  try {
    throw;
  } catch (const std::exception& e) {
    Log::write(LogLevel::Error, e.what(), where);
  } catch (...) {
    Log::write(LogLevel::Error, "something unknown was thrown", where);
  }
}

}  // namespace engine
