#pragma once
#include "engine/std.h"

// Something that the player did, for whoever studies how the game is played. A parameter that is empty is absent.
struct TrackedEvent {
  std::string category, name;
  std::string parameter1{}, parameter2{};
  struct Value {
    std::string name;
    int64_t value = 1;
    bool operator==(const Value&) const = default;
  };
  std::vector<Value> values{};  // three at most

  bool operator==(const TrackedEvent&) const = default;
};
