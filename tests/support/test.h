#pragma once
// What every test file has: the engine, its headless driver and GoogleTest.
#include <gtest/gtest.h>

#include "engine/drive.h"
#include "engine/engine.h"

// In a failed comparison a value of an enumeration is its number, not its bytes.
template <class Enumeration>
  requires std::is_enum_v<Enumeration>
void PrintTo(const Enumeration& value, std::ostream* out) {
  *out << int64_t(value);
}
namespace engine {
using ::PrintTo;
}
