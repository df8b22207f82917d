#include "music/rules/world_record_rows.h"

#include "foundation/time.h"

namespace {

constexpr size_t listed = 100;

WorldRecordRow RowOf(const OwnWorldRecord& own) { return {own.user, own.score, own.updatedAt, own.cards, true}; }

// Times are shown to the minute: within one, the older account goes first.
auto OrderOf(const WorldRecordRow& row) { return std::tuple(-row.score, row.updatedAt / 60'000, row.user.objectID); }

}  // namespace

std::vector<WorldRecordRow> WorldRecordRows(const std::vector<Shared<MusicRankingControl::MusicRanking>>& ranking,
                                            Term season, const OwnWorldRecord& own) {
  std::vector<WorldRecordRow> rows;
  std::optional<WorldRecordRow> mine;
  for (auto& each : ranking) {
    if (each->Score < 1 || !season.Contains(each->UpdatedTime()) || !each->User || !each->User->Data) continue;
    WorldRecordRow row{*each->User->Data, each->Score, each->UpdatedTimeMs(), each->cards};
    bool isMe = row.user.objectID == own.user.objectID;
    if (!isMe)
      rows.push_back(std::move(row));
    else if (!mine || mine->score < row.score)
      mine = std::move(row);
  }
  if (own.score > 0 && (!mine || mine->score <= own.score)) mine = RowOf(own);
  if (mine) {
    mine->isMe = true;
    if (!own.cards.empty()) mine->cards = own.cards;
    rows.push_back(std::move(*mine));
  }
  std::ranges::stable_sort(rows, {}, OrderOf);
  if (rows.size() > listed) rows.resize(listed);
  return rows;
}
