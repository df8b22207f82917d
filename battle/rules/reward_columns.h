#pragma once
#include <cstddef>
#include <optional>
#include <vector>

// A list in two columns: the first half stands left, the rest right. With an odd number the empty place is at the lower
// left.
struct RewardColumnsRow {
  std::optional<size_t> left, right;  // places in the list
  bool operator==(const RewardColumnsRow&) const = default;
};

inline std::vector<RewardColumnsRow> RewardColumns(size_t count) {
  size_t rows = (count + 1) / 2, ofLeft = count / 2;
  std::vector<RewardColumnsRow> columns(rows);
  for (size_t i = 0; i < rows; ++i) {
    if (i < ofLeft) columns[i].left = i;
    columns[i].right = ofLeft + i;
  }
  return columns;
}
