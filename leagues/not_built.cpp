/*
 * Answers for the league classes without windows or a weekly ranking: most openers call back at
 * once, and the weekly getters give empty values. The requests for the week's end and for the
 * Vimbrel league's songs and rank do go to the server, and their answers are kept in `endOfWeek`,
 * `week` and `rank`. The last two carry the ID of the player they belong to, so another account
 * gets null instead of them. LeagueControl::GetRank should come before the Vimbrel requests,
 * because the time left that they note down is counted from the end it sets.
 */
#include "foundation/log.h"
#include "leagues/arena_control.h"
#include "leagues/league_assist.h"
#include "leagues/league_class_view.h"
#include "leagues/league_control.h"
#include "leagues/select_music_league_view.h"
#include "leagues/take_headphone_assist.h"
#include "leagues/vimbrel_league_control.h"
#include "net/commands/league.h"
#include "net/response_code.h"
#include "net/time_control.h"
#include "wallet/user_control.h"

// What others ask of this folder before it is built: the week's end, and players without a place in the weekly league.

static DateTime endOfWeek = DateNone;
// Until the server has told the end, the week counts as still running.
static bool IsWeekOver() { return endOfWeek != DateNone && TimeControl::CurrentTime() >= endOfWeek; }
// Held at zero once the end has passed, so it never turns negative.
static TimeSpan TimeLeft() { return std::max(endOfWeek - TimeControl::CurrentTime(), TimeSpan()); }
// Compares whole days left until the week's end, so the day changes at the hour at which the week
// ends, not at midnight. Noted with 3 days and 5 hours left, something is of the same day until
// less than 3 days remain. Once the week is over, nothing is.
static bool IsSameDay(TimeSpan before) {
  using std::chrono::days;
  return !IsWeekOver() && std::chrono::floor<days>(before) == std::chrono::floor<days>(TimeLeft());
}

LeagueControl::WeeklyRanking::WeeklyRanking(const LeagueWeeklyInfo::Ranking& row) : Ranking(row) {}
// The callback is called unchecked, here and in the other openers, so it must not be empty.
void TakeHeadphoneAssist::Open(std::function<void()> closed) { closed(); }
void TakeHeadphoneAssist::Close() {}
void LeagueAssist::Open(std::function<void()> closed, LeagueType) { closed(); }
void LeagueRewardAssist::Open(std::function<void(bool)> closed) {  // the next week begins without a reward
  if (!IsWeekOver()) return closed(false);
  // Asking again brings the end of the new week, without which IsWeekOver would stay true. The
  // caller gets the same answer whether or not the request succeeds.
  LeagueControl::GetRank([closed](int32_t) { closed(false); });
}
void LeagueRewardAssist::Close() {}
void LeagueUserInfoAssist::Open(int64_t userObjectID, TYPE, std::function<void(bool)> closed) {
  DebugX::Log("the leagues aren't built: nothing to show of player {0}", userObjectID);
  closed(false);
}
void LeagueRewardInfoAssist::Open(std::function<void()> closed) { closed(); }
void StarLeagueRewardAssist::Open(std::function<void()> closed) { closed(); }
DateTime LeagueControl::EndTime() { return endOfWeek; }
bool LeagueControl::IsReward(DateTime) { return false; }
LeagueWeeklyClass LeagueControl::LeagueClass() { return {}; }
std::string LeagueControl::ClassName() { return ""; }
const std::vector<Shared<LeagueControl::WeeklyRanking>>& LeagueControl::RankingList() {
  // Static because the function returns a reference, which has to outlive the call.
  static const std::vector<Shared<WeeklyRanking>> none;
  return none;
}
int16_t LeagueControl::Promote() { return 0; }
int16_t LeagueControl::Degrade() { return 0; }
std::string LeagueControl::TipImageUrl() { return ""; }
Shared<LeagueControl::WeeklyRanking> LeagueControl::MyRanking() { return nullptr; }
Shared<LeagueWeeklyRewardControl::Data> LeagueWeeklyRewardControl::FindClass(LeagueWeeklyClass) { return nullptr; }
ArenaControl::ArenaWeeklyRanking::ArenaWeeklyRanking(const ArenaWeeklyInfo::Ranking& row, int32_t) : Ranking(row) {}
Shared<ArenaControl::ArenaWeeklyRanking> ArenaControl::MyRanking() { return nullptr; }

COMPONENT(LeagueClassView)
void LeagueClassView::SetIndex(int32_t index) {
  if (!trophy || !trophySprites) return;
  trophy->object()->setActive(index >= 0);
  // An index past the last sprite shows the last one. For -1 the clamp picks sprite 0, which isn't
  // seen since the trophy was just hidden.
  trophy->sprite = trophySprites->GetSprite(std::clamp(index, 0, trophySprites->SpriteLast()));
}
void LeagueClassView::SetUseLight(bool isOn) {
  if (light) light->setActive(isOn);
}
void LeagueClassView::ResetLeaguePosition(bool, const std::string&) {
  if (arenaTrophy) arenaTrophy->setActive(false);
}
void LeagueClassView::whenCreated() {
  Super::whenCreated();
  // Dark until SetUseLight is called, whatever the layout says.
  SetUseLight(false);
}

COMPONENT(SelectMusicLeagueView)
void SelectMusicLeagueView::UpdateRemainingTime(TimeSpan left) {
  // Total seconds are split into days, hours, minutes and seconds: 93784 gives 01:02:03:04.
  auto seconds = left / std::chrono::seconds(1);
  remainingTime->text =
      fmt::format("{:02}:{:02}:{:02}:{:02}", seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

static struct {
  Shared<VimbrelLeagueControl::MusicData> musics;
  int64_t player = 0;  // who has played them
  int32_t day = 0;     // that the player has chosen; 0: today
} week;
void VimbrelLeagueControl::GetMusic(std::function<void(int32_t)> done) {
  // Cleared before the request, so the old songs aren't given out while it runs or after it fails,
  // and the chosen day goes back to today.
  week = {nullptr, UserControl::ObjectID(), 0};
  VimbrelLeague::GetMusic([done](const Handle& reply, const std::optional<VimbrelLeagueMusic>& songs) {
    if (!songs) return done(reply->code());
    week.musics = std::make_shared<MusicData>(std::make_shared<VimbrelLeagueMusic>(*songs));
    // The time left when the songs came; IsExpired compares it with the time left now.
    week.musics->RemainingTime = TimeLeft();
    // One entry for each song in the model and in the same order, because other methods use one
    // index for both lists.
    for (auto& song : songs->musicList)
      week.musics->MusicDataArray.push_back(MusicControl::GetData(int16_t(song.music)));
    done(ResponseCode::OK);
  });
}
Shared<VimbrelLeagueControl::MusicData> VimbrelLeagueControl::LeagueMusics() {
  return week.player == UserControl::ObjectID() ? week.musics : nullptr;
}
bool VimbrelLeagueControl::MusicData::IsLeagueExpired() const { return IsWeekOver(); }
bool VimbrelLeagueControl::MusicData::IsExpired() const { return !IsSameDay(RemainingTime); }

static struct {
  Shared<VimbrelLeagueControl::RankData> data;
  int64_t player = 0;  // whose it is
} rank;
Shared<VimbrelLeagueControl::RankData> VimbrelLeagueControl::Rank() {
  return rank.player == UserControl::ObjectID() ? rank.data : nullptr;
}
bool VimbrelLeagueControl::RankData::IsExpired() const { return !IsSameDay(RemainingTime); }
void VimbrelLeagueControl::GetReward(std::function<void(int32_t, std::optional<VimbrelLeagueReward>)> done) {
  VimbrelLeague::GetReward([done](const Handle& reply, const std::optional<VimbrelLeagueReward>& reward) {
    done(reply->isSucceed() ? ResponseCode::OK : reply->code(), reward);
  });
}
Shared<Ranking> VimbrelLeagueControl::RankData::GetMyRanking() const { return nullptr; }
Shared<MusicControl::Data> VimbrelLeagueControl::SelectedMusic() {
  auto musics = LeagueMusics();
  if (!musics) return nullptr;
  // Days count from 1 and the array from 0. A chosen day outside the array makes at() throw.
  return week.day ? musics->MusicDataArray.at(size_t(week.day - 1)) : musics->TodayMusicData();
}
int32_t VimbrelLeagueControl::SelectDay() {
  // Turns a weekday that counts from 0 into one from 1 to 7 that starts a day later: 1 gives 1, 6
  // gives 6 and 0 gives 7.
  return week.day ? week.day : (TimeControl::CurrentDayOfWeek() + 6) % 7 + 1;
}
void VimbrelLeagueControl::SetSelectDay(int32_t day) { week.day = day; }
void VimbrelLeagueControl::ChangeMusic(int32_t day, std::function<void(int32_t)> done) {
  VimbrelLeague::ChangeMusic(
      [done, musics = week.musics](const Handle& reply, const std::optional<::ChangeMusic>& now) {
        if (!now || !musics) return done(reply->isSucceed() ? ResponseCode::OK : reply->code());
        // The day in the reply is brought into range before it becomes an index: with seven songs,
        // day 9 gives place 6.
        size_t place = size_t(std::clamp<int32_t>(now->day, 1, int32_t(musics->MusicDataArray.size())) - 1);
        // The model and the array are changed together, or the score and count would belong to
        // another song than the one shown.
        musics->model->musicList.at(place) = {now->music, now->score, now->count, now->changeCount};
        musics->MusicDataArray[place] = MusicControl::GetData(int16_t(now->music));
        done(ResponseCode::OK);
      },
      day);
}
int32_t VimbrelLeagueControl::GetPlayCount(int32_t day) {
  auto musics = LeagueMusics();
  // The empty list has to be caught here, since the clamp below needs an upper bound of at least
  // 1.
  if (!musics || musics->model->musicList.empty()) return 0;
  auto& list = musics->model->musicList;
  return list[size_t(std::clamp(day, 1, int32_t(list.size())) - 1)].count;
}

void LeagueControl::GetRank(std::function<void(int32_t)> done) {
  LeagueWeekly::getRank([done](const Handle& reply, const std::optional<LeagueWeeklyInfo>& info) {
    // The one place where the week's end is set. A failed request leaves the former end standing.
    if (info) endOfWeek = TimeControl::UnixMsToDateTime(info->endAt);
    done(reply->isSucceed() ? ResponseCode::OK : reply->code());
  });
}
void VimbrelLeagueControl::GetRank(std::function<void(int32_t)> done) {
  VimbrelLeague::GetRank([done](const Handle& reply, const std::optional<VimbrelLeagueRank>& info) {
    if (info) {
      // Only the player's own figures are filled in; the list and the first place keep their
      // defaults.
      RankData mine{
          .Rank = info->rank, .Rate = info->rate, .TotalScore = info->totalScore, .RemainingTime = TimeLeft()};
      rank = {std::make_shared<RankData>(mine), UserControl::ObjectID()};
    }
    done(reply->isSucceed() ? ResponseCode::OK : reply->code());
  });
}
void ArenaControl::GetRank(std::function<void(int32_t)> done) { done(ResponseCode::OK); }
