#pragma once
#include "engine/app.h"
#include "foundation/format.h"

// The game's log. Any thread; one line a call, written at once. A text without arguments is written as it is, braces
// and all. Never hand over passwords, tokens or receipts: what comes in is what the log shows.
namespace DebugX {

inline constexpr std::string_view kTAG = "QUARV";

void Write(engine::LogLevel, std::string_view text);

template <class T>
void Log(const T& object) {
  Write(engine::LogLevel::Info, Text::ToText(object));
}
template <class... Args>
  requires(sizeof...(Args) > 0)
void Log(std::string_view pattern, const Args&... args) {
  Write(engine::LogLevel::Info, Text::Format(pattern, args...));
}

template <class T>
void LogWarning(const T& object) {
  Write(engine::LogLevel::Warning, Text::ToText(object));
}
template <class... Args>
  requires(sizeof...(Args) > 0)
void LogWarning(std::string_view pattern, const Args&... args) {
  Write(engine::LogLevel::Warning, Text::Format(pattern, args...));
}

template <class T>
void LogError(const T& object) {
  Write(engine::LogLevel::Error, Text::ToText(object));
}
template <class... Args>
  requires(sizeof...(Args) > 0)
void LogError(std::string_view pattern, const Args&... args) {
  Write(engine::LogLevel::Error, Text::Format(pattern, args...));
}

template <class T>
void LogColor(const T& object, std::string_view colour) {
  Log("<color={0}>{1}</color>", colour, object);
}

// One line an element: what `line(index, element)` gives. An empty function writes nothing.
template <class List, class Line>
void Logs(const List& list, const Line& line) {
  if constexpr (std::same_as<Line, std::nullptr_t>) {
    return;
  } else {
    if constexpr (std::constructible_from<bool, const Line&>)
      if (!bool(line)) return;
    int index = 0;
    for (const auto& element : list) Log(line(index++, element));
  }
}

}  // namespace DebugX

// Colours for log texts.
namespace DebugTintColor {
std::string TintOrange(std::string_view text);
std::string TintYellow(std::string_view text);
}  // namespace DebugTintColor
