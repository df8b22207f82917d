#include "stage/rules/play_result.h"

#include "app/texts/title_order.h"

namespace GameControl {

namespace {

int16_t IndexOf(const CardScore& row) { return row.ArtistData ? row.ArtistData->Index() : int16_t(0); }
TitleKey NameOf(const CardScore& row) { return TitleKey(row.ArtistData ? row.ArtistData->Name() : ""); }

// What the better card has more of; a member without one stands last.
std::tuple<bool, CardGrade, int16_t> CardOf(const CardScore& row) {
  if (!row.CardItem) return {};
  return {true, row.CardItem->Grade(), row.CardItem->Level()};
}

}  // namespace

std::vector<int32_t> ToWholeScores(std::span<const double> memberScores) {
  std::vector<int32_t> whole;
  double cutOff = 0;
  for (double score : memberScores) {
    whole.push_back(score > 0 ? int32_t(cutOff + score + 0.5) : 0);
    cutOff = score - whole.back();
  }
  return whole;
}

std::vector<size_t> ArtistsOfMembers(size_t memberCount, std::span<const ArtistViewType> artists) {
  std::vector<size_t> shown;
  if (memberCount < artists.size())
    for (size_t i = 0; i < artists.size(); ++i)
      if (artists[i] != ArtistViewType::UNEXPOSE) shown.push_back(i);
  if (shown.size() == memberCount) return shown;
  std::vector<size_t> all(memberCount);
  std::iota(all.begin(), all.end(), size_t(0));
  return all;
}

void SortByArtist(std::vector<CardScore>& rows) {
  std::ranges::stable_sort(rows, {}, [](auto& row) { return std::pair(IndexOf(row), NameOf(row)); });
}

void SortByScore(std::vector<CardScore>& rows) {
  std::ranges::stable_sort(rows, {}, &NameOf);
  std::ranges::stable_sort(rows, std::greater(), [](auto& row) { return std::pair(row.Score, CardOf(row)); });
}

Judged MostJudgements(int32_t good, int32_t perfect, int32_t superPerfect) {
  if (superPerfect >= std::max(perfect, good)) return Judged::SuperPerfect;
  return perfect >= good ? Judged::Perfect : Judged::Good;
}

// In floats where the server has them, or both would differ by a point now and then.
RhythmPoints RhythmPointsFor(int32_t totalScore, const RhythmPointRates& rates) {
  float ofScore = float(totalScore) / float(std::max(rates.scorePerPoint, 1)) + float(rates.base);
  auto half = float(rates.judgement * rates.difficulty + double(ofScore));
  auto levelBonus = int32_t(std::ceil(half));
  return {.gameMoney = int32_t(std::lrint(2 * double(half))) - levelBonus, .levelBonus = levelBonus};
}

float MissPercent(int32_t missCount, int32_t noteCount) {
  return missCount == 0 ? 0 : float(missCount) / float(noteCount) * 100;
}

}  // namespace GameControl
