/*
 * Turns the server's arena records into ranked rows and answers questions about them from one
 * shared Status. SetArenaRankingItem replaces the ranking lists, and the look-ups by rank, index
 * or player read them only between Open and Close. Reward builds its own list with the same order
 * of rows and leaves the Status alone. EnterArena needs the player's class of last week in the
 * Status before it asks the server.
 */
#include "leagues/arena/arena_control.h"

#include "app/texts/locale.h"
#include "foundation/format.h"
#include "leagues/arena/arena_tables.h"
#include "leagues/weekly/league_tables.h"
#include "net/commands/league.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "wallet/rewards/provide_control.h"

namespace {

constexpr int32_t ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN = -14002;

ArenaControl::Status state;

// musicID and score run in parallel: entry i of both belongs to one song.
RankingRecord RecordOf(const ArenaWeeklyInfo::Ranking& row) {
  std::vector<RecordInfo> songs;
  for (size_t i = 0; i < row.musicID.size(); i++) songs.push_back({row.musicID[i], row.score[i]});
  std::ranges::sort(songs, {}, [](const RecordInfo& song) {
    // The highest score comes first; it is widened before the minus so that the negation can't
    // overflow. Among equal scores, false sorts before true and puts MusicID -1 last, then the
    // lower id leads. Scores 500 for -1, 500 for 7 and 900 for 3 end as 3, 7, -1.
    return std::tuple(-int64_t(song.Score), song.MusicID == -1, song.MusicID);
  });
  return RankingRecord(std::move(songs));
}

// Gives false for equal rows, as stable_sort demands. Rows of both kinds convert to the shared
// base pointer, so one order serves the weekly list and the reward list.
bool IsBefore(const Shared<ArenaControl::ArenaRanking>& l, const Shared<ArenaControl::ArenaRanking>& r) {
  return ArenaControl::ArenaRanking::Compare(*l, *r) < 0;
}

template <class Row>
size_t PlaceOfMine(const std::vector<Shared<Row>>& rows) {  // their number: he isn't there
  return size_t(std::ranges::find_if(rows, [](auto& row) { return row->IsMe(); }) - rows.begin());
}

}  // namespace

// --- Rows

int32_t ArenaControl::ArenaRanking::Compare(const ArenaRanking& l, const ArenaRanking& r) {
  // The scores are swapped between the two tuples, the other fields aren't: that makes scores
  // descend while time and SortId ascend. With 900 for l and 800 for r, 800 is compared to 900 and
  // the result is -1.
  auto order = std::tuple(r.Score, l.UpdatedTimeMs(), l.SortId) <=> std::tuple(l.Score, r.UpdatedTimeMs(), r.SortId);
  return order < 0 ? -1 : order > 0 ? 1 : 0;
}

ArenaControl::ArenaWeeklyRanking::ArenaWeeklyRanking(const ArenaWeeklyInfo::Ranking& row, int32_t index) {
  UpdateUser(row);
  UpdatedAt = RankingTime{row.updatedAt};
  Record = RecordOf(row);
  Score = Record->TotalScore();
  SortId = row.sortId;
  ListIndex = index;
  IsArena = true;
}
// The record brings a finished total instead of one summed from songs, and ListIndex keeps its -1.
ArenaControl::ArenaRewardRanking::ArenaRewardRanking(const ArenaLeagueReward::Ranking& row) {
  UpdateUser(row);
  UpdatedAt = RankingTime{row.updatedAt};
  Score = row.totalScore;
  SortId = row.sortId;
  IsArena = true;
}

// --- The running arena

ArenaControl::Status& ArenaControl::State() { return state; }
// Closing first resets the times of an arena that is still open. If none is open, Close returns
// early and the times stay as they are.
void ArenaControl::Open() {
  Close();
  state.IsOpened = true;
}
void ArenaControl::Close() {
  if (!std::exchange(state.IsOpened, false)) return;
  state.NextScoreUpdateTime = state.LastMicCharged = state.MicChargeEndAt = DateNone;
}
Shared<ArenaControl::ArenaWeeklyRanking> ArenaControl::MyRanking() { return state.MyRanking; }

void ArenaControl::SetArenaRankingItem(const ArenaWeeklyInfo& league) {
  state.RewardEndTime = TimeControl::UnixMsToDateTime(league.arenaEndAt);
  Rows rows;
  // Entries with objectID 0 are left out, but still count for ListIndex, which holds the place in
  // the server's list. It begins at 1 because 0 belongs to rankingTop1.
  for (size_t i = 0; i < league.ranking.size(); i++)
    if (league.ranking[i].objectID != 0)
      rows.push_back(std::make_shared<ArenaWeeklyRanking>(league.ranking[i], int32_t(i) + 1));
  std::ranges::stable_sort(rows, IsBefore);
  // The first place goes in after the sort, so no score can move it from the front.
  rows.insert(rows.begin(), std::make_shared<ArenaWeeklyRanking>(league.rankingTop1, 0));

  int32_t first = 0;
  if (auto mine = PlaceOfMine(rows); mine < rows.size()) {
    state.MyRanking = rows[mine];
    // Chosen so that the player's own row gets myRank, which counts from 0. With myRank 57 and his
    // row at 3, `first` is 55 and the rows from 1 on get 55, 56, 57.
    first = league.myRank == 0 ? 1 : league.myRank - int32_t(mine) + 1;
  }
  for (size_t i = 1; i < rows.size(); i++) rows[i]->Rank = first + int32_t(i) - 1;
  // rows[0] exists even for an empty ranking, since rankingTop1 was inserted above. The two copies
  // must be made before `rows` is moved away.
  state.RankingFirst = rows[0];
  state.RankingList = {rows.begin() + 1, rows.end()};
  state.AllRankingList = std::move(rows);
}

Shared<ArenaControl::ArenaWeeklyRanking> ArenaControl::Find(int32_t rank) {
  if (!state.IsOpened || rank < 0 || size_t(rank) >= state.RankingList.size()) return nullptr;
  return rank == 0 ? state.RankingFirst : state.RankingList[size_t(rank)];
}
Shared<ArenaControl::ArenaWeeklyRanking> ArenaControl::GetRanking(int32_t index) {
  bool isThere = state.IsOpened && index >= 0 && size_t(index) < state.RankingList.size();
  return isThere ? state.RankingList[size_t(index)] : nullptr;
}
int32_t ArenaControl::GetRankingIndexByObjectID(int64_t objectID) {
  for (size_t i = 0; state.IsOpened && objectID != -1 && i < state.RankingList.size(); i++)
    if (auto& user = state.RankingList[i]->User; user && user->ObjectID() == objectID) return int32_t(i);
  return 0;
}
Shared<ArenaControl::ArenaWeeklyRanking> ArenaControl::GetRankingObjectID(int64_t objectID) {
  auto isTheirs = [=](auto& row) { return row && row->User && row->User->ObjectID() == objectID; };
  if (objectID == -1 || !state.IsOpened) return nullptr;
  // RankingList doesn't hold the first place, so that one is asked separately. It is null until a
  // ranking was taken over, which isTheirs allows for.
  if (isTheirs(state.RankingFirst)) return state.RankingFirst;
  auto row = std::ranges::find_if(state.RankingList, isTheirs);
  return row == state.RankingList.end() ? nullptr : *row;
}

// --- Its end. The first three are told apart from the others, whose ranks count from the player's own.

ArenaControl::Reward::Reward(ArenaLeagueReward reply)
    : model(std::move(reply)), provides(ProvideControl::CreateList(model.reward)) {
  // `provides` is made from `model` because `reply` has been moved from by then. This relies on
  // `model` being declared before `provides`.
  constexpr int32_t top = 3;
  for (auto& row : model.ranking) RankingList.push_back(std::make_shared<ArenaRewardRanking>(row));
  std::ranges::stable_sort(RankingList, IsBefore);
  // The top three go in front in the order they came, after the sort, so they aren't compared with
  // the rest.
  for (size_t i = 0; i < model.rankingTop3.size(); i++)
    RankingList.insert(RankingList.begin() + ptrdiff_t(i), std::make_shared<ArenaRewardRanking>(model.rankingTop3[i]));

  auto mine = PlaceOfMine(RankingList);
  int32_t next = top;
  // Ranks from index 3 on are counted so that the player's row gets myRank. With myRank 40 and his
  // row at 5, `next` starts at 38 and rows 3, 4, 5 get 38, 39, 40. A player among the top three
  // leaves it at 3.
  if (model.myRank >= top) next = mine < RankingList.size() ? model.myRank + top - int32_t(mine) : 0;
  for (size_t i = 0; i < RankingList.size(); i++) {
    if (RankingList[i]->IsMe()) MyRanking = RankingList[i];
    RankingList[i]->Rank = int32_t(i) < top ? int32_t(i) : next++;
  }
}

// --- Requests

void ArenaControl::GetRank(std::function<void(int32_t)> done) { done(ResponseCode::OK); }
void ArenaControl::GetArenaData(std::function<void(int32_t)> done) {
  if (done) done(ResponseCode::OK);
}
void ArenaControl::GetArenaReward(std::function<void(int32_t, Shared<Reward>)>) {}
// Without a class of last week or an open arena, `done` is called before this returns and no
// request goes out. Callers must have their own preparations finished by then.
void ArenaControl::EnterArena(std::function<void(bool, int32_t)> done) {
  auto arena = state.LastLeagueWeeklyClass
                   ? ArenaInfoControl::FindArenaDataOpen(LeagueWeeklyClass::CLASS_M3, TimeControl::CurrentTime())
                   : nullptr;
  if (!arena) return done(false, ARENA_NOT_ENOUGH_LEAGUE_GRADE_TO_JOIN);
  Arena::enterArena([done](const Handle& reply, auto&&) { done(reply->isSucceed(), reply->code()); }, arena->Code());
}

// --- Names

std::optional<ArenaWeeklyClass> ArenaControl::GetArenaLeagueClass(LeagueWeeklyClass entryLeague) {
  return entryLeague == LeagueWeeklyClass::CLASS_M3 ? std::optional(ArenaWeeklyClass::CLASS_M) : std::nullopt;
}
std::string ArenaControl::GetArenaClassName(std::optional<ArenaWeeklyClass> arena) {
  constexpr int32_t ARENA_NAME_MASTERS = 43000001;
  // An empty optional is unequal to CLASS_M and gets the error text too.
  return arena == ArenaWeeklyClass::CLASS_M ? T(ARENA_NAME_MASTERS) : "ERROR : 이름 로케일 추가 필요";
}
std::string ArenaControl::GetArenaName(LeagueWeeklyClass entryLeague) {
  constexpr int32_t ARENA_NAME_TITLE = 43003012;
  return Text::Format(T(ARENA_NAME_TITLE), GetArenaClassName(GetArenaLeagueClass(entryLeague)));
}
std::string ArenaControl::GetLeagueClassName(std::optional<LeagueWeeklyClass> entryLeague) {
  return entryLeague ? LeagueWeeklyRewardControl::GetClassName(int32_t(*entryLeague)) : "";
}

// Points into the Status, so the result holds only until ArenaAverageScore changes; both callers
// use it at once.
static const ArenaAvgScore* AverageOf(LeagueWeeklyClass league) {
  auto found = std::ranges::find(state.ArenaAverageScore, int32_t(league), &ArenaAvgScore::grade);
  return found == state.ArenaAverageScore.end() ? nullptr : &*found;
}
bool ArenaControl::HasArenaAverageScoreData(LeagueWeeklyClass league) { return AverageOf(league); }
// 0 may also be a real average; HasArenaAverageScoreData tells the two apart.
int64_t ArenaControl::GetArenaAverageScore(LeagueWeeklyClass league) {
  auto average = AverageOf(league);
  return average ? average->score : 0;
}
