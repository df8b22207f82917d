#pragma once
#include "tools/demo/world.h"

// Whether everything that the rows of a world name is there, and whether their readers can use them.
namespace demo {

struct TableCheck {
  std::string_view table;
  size_t rows = 0;
  std::vector<std::string> faults{};  // "[12].theme: no 803 in ThemeData"
};

std::vector<TableCheck> check(const World&);  // for each table, in their order

}  // namespace demo
