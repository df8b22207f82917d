/*
 * Holds the CommonData rows by code between Open and Close, both handed to a ContentControl, and
 * answers lookups with null, 0 or an empty text where a code has no row.
 */
#include "data/common_control.h"

#include "data/ports.h"

namespace {

struct State {
  bool isOpened = false;
  std::unordered_map<int16_t, Shared<const CommonData>> rows;
} state;

const ContentControl common{"CommonControl", &CommonControl::Open, &CommonControl::Close};

}  // namespace

void CommonControl::Open() {
  // Starts from an empty map, as emplace would keep an old row of the same code.
  Close();
  state.isOpened = true;
  for (auto [code, row] : Storage<int16_t, CommonData>::KeyValues()) state.rows.emplace(code, row);
}

void CommonControl::Close() { state = {}; }
bool CommonControl::IsOpened() { return state.isOpened; }

Shared<const CommonData> CommonControl::Find(CommonCodes code) {
  auto found = state.rows.find(int16_t(code));
  return found == state.rows.end() ? nullptr : found->second;
}

int32_t CommonControl::GetValue(CommonCodes code, int32_t index) {
  auto row = Find(code);
  return row ? row->value.at(size_t(index)).value_or(0) : 0;
}

std::string CommonControl::GetString(CommonCodes code, int32_t index) {
  auto row = Find(code);
  return row ? row->strValue.at(size_t(index)) : "";
}
