#pragma once
#include "data/open_storage.h"
#include "leagues/arena/arena_tables.h"

// The arena's tables, which the game doesn't load: open as long as this lives.
class ArenaTables {
 public:
  ArenaTables(const std::vector<ArenaInfoData>& arenas, const std::vector<ArenaRewardData>& rewards) {
    Fill(arenas);
    Fill(rewards);
    ArenaInfoControl::Open();
    ArenaRewardControl::Open();
  }
  ArenaTables(const ArenaTables&) = delete;
  ~ArenaTables() {
    ArenaInfoControl::Close();
    ArenaRewardControl::Close();
    Fill<ArenaInfoData>({});
    Fill<ArenaRewardData>({});
  }

 private:
  template <class Row>
  static void Fill(const std::vector<Row>& rows) {
    std::vector<Shared<Row>> records;
    for (auto& row : rows) records.push_back(std::make_shared<Row>(row));
    Storage<int16_t, Row>::Open(records, [](auto& row) { return row.code; }, std::string(assetTag));
  }
};
