/*
 * Turns a text such as "4-3" into a position counted in measures.
 */
#include "rhythm/rules/lesson.h"

#include "foundation/string.h"

std::optional<float> MeasureOf(std::string_view place) {
  auto hyphen = place.find('-');
  if (hyphen == place.npos) return std::nullopt;
  auto measure = StringExtension::TryParse<int32_t>(place.substr(0, hyphen));
  auto beat = StringExtension::TryParse<int32_t>(place.substr(hyphen + 1));
  if (!measure || !beat) return std::nullopt;
  // Beats count from 1, four to a measure: "4-3" gives 4 + 2 * 0.25 = 4.5.
  return float(*measure) + float(*beat - 1) * 0.25f;
}
