#pragma once
#include "engine/app.h"

// The log's warnings and errors since it was made.
struct LogLines {
  std::vector<std::string> lines;

  LogLines() { engine::Log::written.add(listener_); }
  LogLines(const LogLines&) = delete;
  ~LogLines() { engine::Log::written.remove(listener_); }

 private:
  engine::Delegate<void(engine::LogLevel, const std::string&, const std::string&)> listener_ =
      [this](engine::LogLevel level, const std::string& text, const std::string&) {
        if (level >= engine::LogLevel::Warning) lines.push_back(text);
      };
};
