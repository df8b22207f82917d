#pragma once
#include "tools/demo/world.h"

// What the readers of the rows ask, beyond what the marks of their fields say. Whoever builds a new reader adds its
// questions here: rows that it can't use are told then, and not by an empty screen.
namespace demo {

using Faults = std::map<std::string_view, std::vector<std::string>>;  // by table: "[12]: no event 99"

Faults brokenRules(const World&);

}  // namespace demo
