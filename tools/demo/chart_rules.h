#pragma once
#include "tools/demo/charts.h"

// What a chart has to be for its players. Its file is read as the game reads it.
namespace demo {

struct ChartFacts {
  int notes = 0;  // a held one counts once
  std::vector<std::string> faults{};
};
ChartFacts factsOf(std::string_view file, Level);

// Of the charts of one song, by level: also whether they get harder.
std::vector<std::string> faultsOf(std::span<const std::string, std::size(levels)> files);

}  // namespace demo
