#pragma once
#include "engine/std.h"

// "ZV://Store?menu=3" parted: "zv", "store", "?menu=3".
struct LinkParts {
  std::string scheme, host, query;  // the first two in small letters; all empty for what is no link

  static LinkParts Of(const std::string& link);
};
