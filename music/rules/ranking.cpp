/*
 * Turns the downloaded ranking into rows and puts the player's newest score among them. Rebuild
 * makes the rows in the file's order and remembers the player's; MergeMine must come after it,
 * since it changes that row or adds one, then sorts, ranks and cuts the list.
 */
#include "music/rules/ranking.h"

namespace {

constexpr size_t listed = 100;
constexpr int32_t beyondTheList = 100;

}  // namespace

int32_t CalcNewRanker(const Standing& l, const Standing& r) {
  // The score has its sides swapped against time and account, as more is better there but less is
  // better here. Scores of 900 for l and 950 for r give 1; with equal scores, times of 20 and 10
  // also give 1.
  auto compared = std::tuple(r.highscore, l.updatedAt, l.objectID) <=> std::tuple(l.highscore, r.updatedAt, r.objectID);
  return compared > 0 ? 1 : compared < 0 ? -1 : 0;
}

Shared<MusicRankingControl::MusicRanking> ToRow(const MusicRank::Item& item, int32_t rawIndex) {
  auto row = std::make_shared<MusicRankingControl::MusicRanking>();
  row->UpdateUser(item.ToUser());
  row->UpdatedAt = RankingTime{item.updatedAt};
  row->Rank = beyondTheList;
  row->Score = item.highscore;
  row->cards.assign(item.cards.begin(), item.cards.end());
  row->RawIndex = rawIndex;
  return row;
}

MusicRank::Item ToItem(const User& user, const Record& record) {
  MusicRank::Item item;
  item.objectID = user.objectID;
  item.nickname = user.nickname;
  item.specialUserCode = user.specialUserCode;
  item.profileCode = user.profileCode;
  if (user.leaderCard) item.leaderCard = MusicRank::Card{*user.leaderCard};
  item.highscore = record.worldRecordHighscore.value_or(0);
  item.updatedAt = record.worldrecordUpdatedAt.value_or(0);
  return item;
}

void Rebuild(MusicRankingControl::Data& data, int64_t me) {
  data.List.clear();
  data.MyRanking = nullptr;
  for (auto& item : data.Raw.ranking) {
    int32_t place = int32_t(data.List.size());
    auto& row = data.List.emplace_back(ToRow(item, place));
    row->Rank = place;
    // Both pointers share one row, so what MergeMine changes in MyRanking changes in the list too.
    if (item.objectID == me) data.MyRanking = row;
  }
}

void MergeMine(MusicRankingControl::Data& data, const User& me, const Record& record, int16_t season) {
  bool isOfSeason = record.seasonCode == season;
  if (data.MyRanking) {
    data.MyRanking->UpdateUser(me);
    // The larger score wins, so a record that lags behind the file can't lower it.
    if (isOfSeason) data.MyRanking->Score = std::max(data.MyRanking->Score, record.worldRecordHighscore.value_or(0));
  } else if (isOfSeason) {
    data.MyRanking = data.List.emplace_back(ToRow(ToItem(me, record), int32_t(data.List.size())));
  }
  // A newly added row has rank 100, so it goes behind listed rows with the same score.
  std::ranges::stable_sort(data.List, {}, [](auto& row) { return std::pair(-row->Score, row->Rank); });
  for (size_t i = 0; i < data.List.size(); i++) data.List[i]->Rank = std::min(int32_t(i), beyondTheList);
  // The ranks are given before the cut, and MyRanking keeps its row alive even when the list drops
  // it.
  if (data.List.size() > listed) data.List.resize(listed);
}
