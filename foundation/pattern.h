#pragma once
#include "engine/std.h"

// A regular expression over UTF-8 texts; letters and digits are those of all scripts. Any thread.
class Pattern {
 public:
  explicit Pattern(std::string_view);

  bool IsIn(std::string_view text) const;  // gives up, with no, when that takes millions of steps
  std::string RemovedFrom(std::string_view text) const;

 private:
  std::shared_ptr<void> code_;
};
