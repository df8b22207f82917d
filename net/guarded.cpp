#include "net/guarded.h"

#include "foundation/log.h"

void Guarded(std::string_view whose, const std::function<void()>& run) {
  try {
    run();
  } catch (const JsonError& error) {
    DebugX::LogError("{0}: what came doesn't fit: {1}", whose, PlaceOf(error));
  } catch (const std::exception& error) {
    DebugX::LogError("{0}: {1}", whose, error);
  }
}

std::string PlaceOf(const JsonError& error) {
  std::string_view text = error.what();
  size_t end = text.find(": ");
  return text.starts_with('"') || end == text.npos ? "the whole" : std::string(text.substr(0, end));
}
