#include "stage/game_results.h"

#include "carddata/master/artist_type_control.h"
#include "carddata/master/group_control.h"
#include "cards/inventory_control.h"
#include "foundation/log.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "leagues/weekly/league_control.h"
#include "music/record_control.h"
#include "music/world_record_control.h"
#include "net/time_control.h"
#include "rhythm/ingame_view.h"
#include "stage/game_records.h"
#include "stage/rules/play_result.h"
#include "stage/rules/record_update.h"
#include "wallet/user_control.h"

namespace GameControl {

namespace {

Shared<Results> results;

struct ResultCardScore {
  int64_t o = -1;
  int32_t s = 0;

  static const JsonFields& Fields() {
    static const JsonFields list = jsonFields<ResultCardScore>({
        {"o", &ResultCardScore::o},
        {"s", &ResultCardScore::s}
    });
    return list;
  }
};

// --- What the play has counted.

void TakeCounts(Results& r, const IngameView& play) {
  auto [miss, good, perfect, superPerfect] = play.JudgementCount;
  r.MissCount = miss;
  r.GoodCount = good;
  r.PerfectCount = perfect;
  r.SPerfectCount = superPerfect;
  r.NoteCount = play.PlayNoteCount;
  r.NoneCount = r.NoteCount - (miss + good + perfect + superPerfect);
  r.RehearsalMiss = play.RehearsalMissCount;
  r.LongExceptCount = play.LongExceptCount;
  r.MaxCombo = int32_t(play.ComboCountMax);

  auto [starMiss, starGood, starPerfect, starSuperPerfect] =
      play.SpecialJudgementCount[size_t(Note::SPECIAL_TYPE::Vimbrel)];
  r.StarMissCount = starMiss;
  r.StarGoodCount = starGood;
  r.StarPerfectCount = starPerfect;
  r.StarSPerfectCount = starSuperPerfect;
  r.IsCollectEvent = IngameView::EnableCollectEvent;
  r.CollectCount = play.Score->CollectNoteCount();
}

void TakeScore(Results& r, const ScoreData& played) {
  int32_t score = played.CalcIngameScore().score;
  r.AnniversaryBonusValue = AnniversaryBonusValue;
  r.AnniversaryBonusScore = int32_t(AnniversaryBonusValue * 0.01 * score);
  r.TotalScore = score + r.AnniversaryBonusScore;
  r.bonusScore = IsVimbrelLeague() ? played.CurrentBonusScore() : r.AnniversaryBonusScore;
}

// --- What the cards have brought.

Shared<GroupItem> DeckOf(int32_t group) {
  bool isLent = RehearsalModeState() && SelectedRehearsalDeck() == RehearsalDeck::SPECIAL;
  return isLent ? InventoryControl::CreateRehearsalCard(group) : InventoryControl::FindToGroupItem(group);
}

ArtistViewType ViewTypeOf(const ArtistControl::Data& artist) {
  auto type = ArtistTypeControl::Find(artist.ArtistType());
  return type ? type->ViewType() : ArtistViewType::EXPOSE;
}

template <class T>
Shared<T> At(const std::vector<Shared<T>>& list, size_t index) {
  return index < list.size() ? list[index] : nullptr;
}

void TakeCardScores(Results& r, int32_t groupCode, const std::vector<double>& memberScores) {
  auto group = GroupControl::Find(groupCode);
  auto artists = group ? group->ArtistList() : std::vector<Shared<ArtistControl::Data>>();
  std::vector<ArtistViewType> views;
  for (auto& artist : artists) views.push_back(artist ? ViewTypeOf(*artist) : ArtistViewType::UNEXPOSE);
  auto deck = DeckOf(groupCode);
  auto cards = deck ? deck->CardItemList : InventoryControl::CardItems();

  auto places = ArtistsOfMembers(memberScores.size(), views);
  auto scores = ToWholeScores(memberScores);
  for (size_t i = 0; i < scores.size(); ++i)
    r.CardScoresWithOrderIndex.push_back({scores[i], At(artists, places[i]), At(cards, places[i])});
  r.CardScoresWithScore = r.CardScoresWithOrderIndex;
  SortByArtist(r.CardScoresWithOrderIndex);
  SortByScore(r.CardScoresWithScore);
  std::ranges::copy_if(r.CardScoresWithScore, std::back_inserter(r.CardScoresWithExistsCard),
                       [](auto& row) { return bool(row.CardItem); });

  auto& best = r.CardScoresWithExistsCard;
  r.LeaderCard = CalcLeaderCard(r.TotalScore, best.empty() ? nullptr : best.front().CardItem);
}

void ShowLeaderCard(const Results& r) {  // to others
  if (UserControl::IsOpened() && !RehearsalModeState()) UserControl::Me()->leaderCard = ToLeaderCard(r.LeaderCard);
}

// --- What the play has earned.

double RateOf(Judged judged) {
  switch (judged) {
    case Judged::Good:
      return ScoreData::JudgementScoreGood;
    case Judged::Perfect:
      return ScoreData::JudgementScorePerfect;
    case Judged::SuperPerfect:
      return ScoreData::JudgementScoreSuperPerfect;
  }
  return 0;
}

int32_t DifficultyPoints() {
  auto difficult = SelectedDifficult();
  return difficult == Difficult::HARD ? RPBonusHard : difficult == Difficult::NORMAL ? RPBonusNormal : RPBonusEasy;
}

void Reward(Results& r, const MusicData& music) {
  if (RehearsalModeState()) {
    r.StarCount = 3;
    return;
  }
  auto points = RhythmPointsFor(r.TotalScore,
                                {.base = RPBonus,
                                 .scorePerPoint = RPBonusRevision,
                                 .difficulty = DifficultyPoints(),
                                 .judgement = RateOf(MostJudgements(r.GoodCount, r.PerfectCount, r.SPerfectCount))});
  r.GameMoney = points.gameMoney;
  r.GameMoneyLevelBonus = points.levelBonus;
  StarLimits limits{music.oneStarMaxMiss, music.twoStarMaxMiss, music.threeStarMaxMiss};
  r.StarCount = CalcMusicStarCountByMissRate(MissPercent(r.MissCount, r.NoteCount), limits);
}

// --- What becomes of the player's record.

bool ReachesMonthlyScore(const MusicData& music, int32_t score) {
  if (!IsSameMonth() || score < music.myrecordQualifyingScore) return false;
  auto record = GetRecord(music.code);
  return !record || record->highscore < music.myrecordQualifyingScore;
}

void KeepRecord(Results& r, const MusicData& music) {
  if (IsVimbrelLeague() || IsMusicBattle() || RehearsalModeState()) return;
  r.IsMonthlyAchievement = ReachesMonthlyScore(music, r.TotalScore);
  r.IsAllSuperPerfect = r.NoteCount - r.NoneCount == r.SPerfectCount;

  auto played = SelectedDifficult();
  auto gradeAt = [&](Difficult difficult) {
    return difficult == played ? ToScoreGrade(r.StarCount, difficult) : std::nullopt;
  };
  int64_t timeMs = TimeControl::IsOpened() ? TimeControl::RealTimeMs() : 0;
  r.IsNewRecord = SetRecord_ForClient(music.code, r.TotalScore, timeMs, gradeAt(Difficult::EASY),
                                      gradeAt(Difficult::NORMAL), gradeAt(Difficult::HARD), r.IsAllSuperPerfect);
}

std::string FailedCountKey(int16_t musicCode, Difficult difficult) {
  constexpr std::string_view names[] = {"EASY", "NORMAL", "HARD"};
  return fmt::format("fij4tu8grej{}.{}", musicCode, names[size_t(difficult)]);
}

}  // namespace

std::string Results::ToJsonCardScore() const {
  std::vector<ResultCardScore> scores;
  for (auto& each : CardScoresWithScore)
    if (each.CardItem) scores.push_back({each.CardItem->ObjectID(), each.Score});
  return toText(scores);
}

const Shared<Results>& ResultsInstance() { return results; }
Shared<Results> OpenResults() {
  results = std::make_shared<Results>();
  results->IsVimbrelLeague = IsVimbrelLeague();
  return results;
}
void CloseResults() { results = nullptr; }

void WriteResultData(const IngameView& play, bool isCleared, bool isClearedChallenge) {
  auto r = OpenResults();
  r->IsStageClear = isCleared;
  r->IsChallengeMode = isClearedChallenge;
  TakeCounts(*r, play);
  TakeScore(*r, *play.Score);

  auto music = SelectedMusic();
  if (!music) return DebugX::LogError("a song was played that isn't in the catalogue");
  TakeCardScores(*r, music->GroupCode(), play.Score->MemberScores);
  ShowLeaderCard(*r);
  Reward(*r, *music->model);
  KeepRecord(*r, *music->model);
}

Shared<CardItem> CalcLeaderCard(int32_t totalScore, const Shared<CardItem>& leaderCardNew) {
  auto ranks = IsVimbrelLeague() ? VimbrelLeagueControl::Rank() : nullptr;
  Shared<Ranking> mine = ranks ? ranks->GetMyRanking() : nullptr;
  if (!IsVimbrelLeague()) mine = LeagueControl::MyRanking();
  auto shown = mine ? mine->CardItem() : nullptr;
  if (!shown) return leaderCardNew;
  auto top = mine->TopRecord();
  bool isBetter = leaderCardNew && (top ? top->Score : -1) < totalScore;
  return isBetter ? leaderCardNew : shown;
}

std::optional<LeaderCard> ToLeaderCard(const Shared<CardItem>& card) {
  if (!card) return {};
  return LeaderCard{.cardID = card->CardID(), .grade = card->Grade(), .level = card->Level()};
}

bool SetRecord_ForClient(int16_t musicCode, int32_t score, int64_t timeMs, std::optional<ScoreGrade> easyGrade,
                         std::optional<ScoreGrade> normalGrade, std::optional<ScoreGrade> hardGrade,
                         bool isAllSuperPerfect) {
  auto startedAt = TimeControl::UnixMsToDateTime(RecordControl::startAt);
  ClearedPlay play{
      .score = score,
      .timeMs = timeMs,
      .grades = {easyGrade, normalGrade, hardGrade},
      .isAllSuperPerfect = isAllSuperPerfect,
      .isSameMonth = IsSameMonth(),
      .season = WorldRecordControl::GetCurrentWorldRecordSeasonCode(startedAt)
  };
  if (auto record = GetRecord(musicCode)) return UpdateRecord(*record, play);
  Storage<int16_t, Record>::Add(musicCode, std::make_shared<Record>(NewRecord(musicCode, play)));
  return true;
}

void StageFailed(int16_t musicCode, Difficult difficult) {
  bool isCleared = ContainsGrade(GetRecord(musicCode), difficult, false);
  int32_t count = isCleared ? 0 : GetStageFailedCount(musicCode, difficult) + 1;
  UserControl::Prefs::SetInt(FailedCountKey(musicCode, difficult), count);
}
int32_t GetStageFailedCount(int16_t musicCode, Difficult difficult) {
  return UserControl::Prefs::GetInt(FailedCountKey(musicCode, difficult));
}

}  // namespace GameControl
