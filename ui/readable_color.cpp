/*
 * Reads a record's colour text, with a usual colour to fall back on.
 */
#include "ui/readable_color.h"

#include "foundation/log.h"
#include "ui/engine_extension.h"

Color32 ReadableColor(std::string_view text, Color32 usual, std::string_view table, int64_t code) {
  // Empty text isn't an error, so nothing is logged.
  if (text.empty()) return usual;
  try {
    return EngineExtension::ToColor32(text);
  } catch (const std::invalid_argument& error) {
    DebugX::LogWarning("the colour of {0} {1}: {2}", table, code, error);
    return usual;
  }
}
