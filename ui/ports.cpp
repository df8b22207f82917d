/*
 * Registers, during static initialization, a fallback that returns the path unchanged.
 */
#include "ui/ports.h"

static const bool hasAnswer = [] {
  UIPorts::ToShippedFolders.Otherwise([](const std::string& path) { return path; });
  return true;
}();
