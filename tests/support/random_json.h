#pragma once
#include <random>

#include "foundation/json.h"

// Values that no server should send: numbers at their limits, texts in place of lists, members that are missing. The
// same ones in each run.
class RandomJson {
 public:
  // What its objects may have.
  explicit RandomJson(std::vector<std::string> names) : names_(std::move(names)) {}

  int below(int end) { return int(random_() % unsigned(end)); }

  Json value(int depth = 0) {
    constexpr int64_t numbers[] = {0, -1, 1, 15, 803031, INT16_MAX, INT32_MIN, INT32_MAX, INT64_MIN, INT64_MAX};
    constexpr const char* texts[] = {"", "7", "R", "[1,", "{\"code\":1}"};
    switch (below(depth > 2 ? 5 : 7)) {
      case 0:
        return nullptr;
      case 1:
        return below(2) == 1;
      case 2:
        return 0.5;
      case 3:
        return texts[below(std::size(texts))];
      case 4:
        return numbers[below(std::size(numbers))];
      case 5:
        return list(depth + 1);
      default:
        return object(depth + 1);
    }
  }
  Json list(int depth = 0) {
    Json::Array elements(size_t(below(4)));
    for (auto& each : elements) each = below(4) ? object(depth + 1) : value(depth + 1);
    return elements;
  }
  Json object(int depth = 0) {
    Json::Object members;
    for (auto& name : names_)
      if (below(2)) members.emplace_back(name, below(3) ? Json(below(2000)) : value(depth + 1));
    return members;
  }

 private:
  std::vector<std::string> names_;
  std::mt19937 random_{1};
};
