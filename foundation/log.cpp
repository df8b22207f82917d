#include "foundation/log.h"

void DebugX::Write(engine::LogLevel level, std::string_view text) {
  engine::Log::write(level, fmt::format("{}: {}", kTAG, text));
}

std::string DebugTintColor::TintOrange(std::string_view text) {
  return Text::Format("<color=orange>{0}</color>", text);
}

std::string DebugTintColor::TintYellow(std::string_view text) {
  return Text::Format("<color=yellow>{0}</color>", text);
}
