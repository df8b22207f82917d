#pragma once
#include "engine/app.h"

// The log's lines since it was made: warnings and errors, unless it is to hear of more.
struct LogLines {
  std::vector<std::string> lines;

  explicit LogLines(engine::LogLevel least = engine::LogLevel::Warning) : least_(least) {
    engine::Log::written.add(listener_);
  }
  LogLines(const LogLines&) = delete;
  ~LogLines() { engine::Log::written.remove(listener_); }

 private:
  const engine::LogLevel least_;
  engine::Delegate<void(engine::LogLevel, const std::string&, const std::string&)> listener_ =
      [this](engine::LogLevel level, const std::string& text, const std::string&) {
        if (level >= least_) lines.push_back(text);
      };
};
