#include "net/guarded.h"

#include "foundation/log.h"

void Guarded(std::string_view whose, const std::function<void()>& run) {
  try {
    run();
  } catch (const JsonError& error) {
    DebugX::LogError("{0}: {1} doesn't fit", whose, PlaceOf("json", error));
  } catch (const std::exception& error) {
    DebugX::LogError("{0}: {1}", whose, error);
  }
}

std::string PlaceOf(std::string root, const JsonError& error) {
  std::string_view text = error.what();
  size_t end = text.find(": ");
  if (text.starts_with('"') || end == text.npos) return root;  // the error is about the whole
  return root + (text.starts_with('[') ? "" : ".") + std::string(text.substr(0, end));
}
