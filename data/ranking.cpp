/*
 * Fills the rows of a ranking from server users, sorts their songs and compares rows. Ranking
 * passes most questions to its Person, which gets cards and download paths through DataPorts.
 * Missing parts mostly come out as -1 or are left out of the paths.
 */
#include "data/ranking.h"

#include "foundation/time.h"
#include "net/ports.h"

namespace {

int32_t GroupCodeOf(const Shared<CardItem>& card) { return card ? DataPorts::CardGroupCode(*card) : -1; }

// Drops null, which stands for a picture that doesn't exist, so callers needn't check.
void Add(DataPorts::DownloadPaths& paths, Shared<DownloadPath> path) {
  if (path) paths.push_back(std::move(path));
}

void TakeCard(Shared<CardItem>& card, const User& user) {
  if (!user.leaderCard) return;
  if (auto made = DataPorts::MakeCardItem(*user.leaderCard)) card = made;
}

}  // namespace

// --- RankingRecord, RankingTime

RankingRecord::RankingRecord(const std::array<int16_t, 5>& musicID, const std::array<int32_t, 5>& score) {
  // Slots without a song (-1) are kept, so the list always has five entries and TopRecord may
  // return one with MusicID -1.
  for (size_t i = 0; i < musicID.size(); ++i) List.push_back({musicID[i], score[i]});
  std::ranges::sort(List, [](const RecordInfo& l, const RecordInfo& r) {
    // Score is swapped between the sides, so higher ones come first. On a tie real songs precede
    // -1, then the lower ID wins: IDs {-1, 7, 3, -1, 9} with scores {0, 500, 0, 0, 500} become 7,
    // 9, 3, -1, -1.
    return std::tuple(r.Score, l.MusicID == -1, l.MusicID) < std::tuple(l.Score, r.MusicID == -1, r.MusicID);
  });
}

std::optional<RecordInfo> RankingRecord::TopRecord() const {
  return List.empty() ? std::nullopt : std::optional(List.front());
}

int32_t RankingRecord::TotalScore() const {
  // Summed in 64 bits and then clamped: two scores of 2000000000 give 2147483647 instead of
  // overflowing.
  int64_t total = 0;
  for (auto& info : List) total += info.Score;
  return int32_t(std::clamp<int64_t>(total, INT32_MIN, INT32_MAX));
}

DateTime RankingTime::UpdatedTime() const { return TimeExtension::MsToDateTime(UpdatedTimeMs); }

// --- Person

void Person::SetData(const User& data) {
  Data = data;
  TakeCard(CardItem, data);
}

void Person::ArenaSetData(const User& data) {
  Data = data;
  TakeCard(ArenaCardItem, data);
}

int32_t Person::EmblemGroupCode() const { return GroupCodeOf(CardItem); }
int32_t Person::ArenaEmblemGroupCode() const { return GroupCodeOf(ArenaCardItem); }

void Person::ExtractPath(DataPorts::DownloadPaths& paths) const {
  ExtractProfilePath(paths);
  // Asks with -1 when there is no card.
  Add(paths, DataPorts::ToEmblemPath(EmblemGroupCode()));
  if (CardItem) DataPorts::AddSmallCardImages(*CardItem, paths);
}

void Person::ExtractProfilePath(DataPorts::DownloadPaths& paths) const {
  Add(paths, DataPorts::ToProfilePath(ProfileCode()));
}

// --- Ranking

void Ranking::UpdateUser(const ::User& user) {
  // An existing Person is reused, so its cards outlast an update that brings none.
  if (!User) User.emplace();
  User->SetData(user);
}

bool Ranking::IsMe() const {
  // The ID alone isn't enough: a row that carries another nickname than the current one doesn't
  // count as mine.
  return NetPorts::IsLogined() && User && User->ObjectID() == NetPorts::UserObjectID() &&
         Name() == DataPorts::UserNickname();
}

int32_t Ranking::GetRecordScore(int32_t index) const {
  // A row without a Record gives -1 too.
  return Record && index >= 0 && size_t(index) < Record->List.size() ? Record->List[size_t(index)].Score : -1;
}

int16_t Ranking::GetRecordMusic(int32_t index) const {
  return Record && index >= 0 && size_t(index) < Record->List.size() ? Record->List[size_t(index)].MusicID : -1;
}

void Ranking::ExtractPath(DataPorts::DownloadPaths& paths) const {
  if (User) User->ExtractPath(paths);
}

void Ranking::ExtractProfilePath(DataPorts::DownloadPaths& paths) const {
  if (User) User->ExtractProfilePath(paths);
}

int32_t Ranking::Compare(const Ranking& l, const Ranking& r) {
  // Score and ID are swapped, the time isn't. With 900 points each, times 1000 and 2000 give -1. A
  // row without a time counts as -1 and so precedes later times; if the times are equal too, the
  // higher ID stands first.
  auto compared = std::tuple(r.Score, l.UpdatedTimeMs(), r.User->ObjectID()) <=>
                  std::tuple(l.Score, r.UpdatedTimeMs(), l.User->ObjectID());
  return compared < 0 ? -1 : compared > 0 ? 1 : 0;
}
