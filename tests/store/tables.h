#pragma once
#include "data/storage.h"
#include "tests/support/started_game.h"

// Master tables with rows of the test's own.

template <class Row>
void openTable(std::vector<Row> rows) {
  std::vector<Shared<Row>> records;
  for (auto& row : rows) records.push_back(std::make_shared<Row>(std::move(row)));
  Storage<int16_t, Row>::Open(records, [](auto& row) { return row.code; });
}

template <class Row>
Row product(int16_t code, int16_t menu = 0) {
  Row row;
  row.code = code;
  row.storeMenuID = menu;
  row.productImage = row.productBgImage = "http://localhost/a.png?v=1";
  if constexpr (requires { row.targetDevice; }) row.targetDevice = Channel::COMMON;
  return row;
}
