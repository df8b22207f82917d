/*
 * Shows the rankings popup of the weekly or Vimbrel league and tells the caller when the player
 * closes it. LeagueAssist::Open keeps the caller's callback in `completed` and starts a coroutine,
 * which gathers the texts and rows, loads the pictures behind a loading indicator and then opens
 * the popup. The button handlers hide the window and open another one, whose end brings it back
 * through ShowingAgain, or they close it when the player goes to a song.
 */
#include "leagues/league_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/players/league_class_view.h"
#include "app/popups/view_control.h"
#include "app/ports/settings.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "app/viewdata/make_params.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "leagues/players/league_user_info_assist.h"
#include "leagues/screens/league_popup.h"
#include "leagues/vimbrel/star_league_reward_assist.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "leagues/weekly/league_control.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "music/record_control.h"
#include "net/time_control.h"
#include "settings/guide_assist.h"
#include "stage/game_control.h"

namespace {

using Window = Ref<LeaguePopup>;

constexpr size_t songsOfWeek = 5;
// One slot for the whole program: each LeagueAssist::Open overwrites it, and closing with the X
// empties it before calling it, so the callback may itself open the window again.
std::function<void()> completed;  // of the window that is open

// The window is tested when the callback runs, not when it is made, because it may be gone by the
// time the other popup ends.
std::function<void()> ShowingAgain(Window window) {
  return [window] {
    if (window) window->Show();
  };
}

// --- What its buttons do

void OnWeeklyLeagueReward(Window window) {
  PlaySelectSound();
  window->Hide();
  LeagueRewardInfoAssist::Open(ShowingAgain(window));
}
void OnVimbrelLeagueReward(Window window) {
  PlaySelectSound();
  window->Hide();
  StarLeagueRewardAssist::Open(ShowingAgain(window));
}

void OnHelp(Window window) {
  using enum GuideAssist::GuideType;
  PlaySelectSound();
  window->Hide();
  // Which guide opens depends on the game's current league, not on the type this window was opened
  // with. The guide's answer is ignored, so the window returns either way.
  GuideAssist::Open(GameControl::IsVimbrelLeague() ? VimbrelLeague : WeeklyLeague,
                    [window](bool) { ShowingAgain(window)(); });
}

void OnWeeklyLeagueItem(Window window, int32_t index) {
  PlaySelectSound();
  auto row = LeagueControl::Find(index);
  // The touch is heard but opens nothing when the window shows another league, when the ranking
  // has no such row, or when the row has no user or one with the ID -1.
  if (window->LeagueType() != LeagueType::WeeklyLeague || !row || !row->User || row->User->ObjectID() == -1) return;
  window->Hide();
  LeagueUserInfoAssist::Open(row->User->ObjectID(), LeagueUserInfoAssist::TYPE::Weekly, [window](bool isChangeScene) {
    // True means that the player left for another scene from the info window, so this one closes
    // as well instead of coming back.
    if (window) isChangeScene ? window->Close() : window->Show();
  });
}

void OnWeeklyLeagueRecord(Window window, int32_t index) {
  PlaySelectSound();
  auto mine = LeagueControl::MyRanking();
  // A player without a place gets -1, the same as a place without a song, so one test covers both.
  int16_t song = mine ? mine->GetRecordMusic(index) : int16_t(-1);
  if (song < 0) return;
  window->Close();
  UriExecuteControl::OpenUri(fmt::format("zv://selectmusic?music={}", song));
}

// --- What it shows

WeeklyLeagueView::Params WeeklyLeague() {
  WeeklyLeagueView::Params p;
  auto mine = LeagueControl::MyRanking();
  p.monthlyAchievementHeader = T(40103305);
  p.monthlyAchievement = Grouped(std::max(RecordControl::AchievementMusicCount(), 0));
  p.leagueViewClassIndex = int32_t(LeagueControl::LeagueClass());
  p.leagueViewUseLight = LeagueClassView::IsLit(p.leagueViewClassIndex);
  p.leagueViewClassName = LeagueControl::ClassName();
  p.leagueViewClassNameHeader = T(40103304);
  p.rankingHeader = T(40103038);
  p.rewardText = T(40103308);
  p.timeFunc = &TimeControl::CurrentTime;
  p.leagueEndTime = LeagueControl::EndTime();
  p.totalScoreHeader = T(40103004);
  p.totalScore = mine ? mine->Score : 0;
  // RecordsOf accepts a null row and still gives five slots, all empty, so a player without a
  // place needs no case of its own.
  p.recordParam = RecordsOf(mine.get(), songsOfWeek);
  p.count = int32_t(LeagueControl::RankingList().size());
  p.promote = LeagueControl::Promote();
  p.degrade = LeagueControl::Degrade();
  // Nothing is captured: each refresh looks the row up again by its index and so shows the ranking
  // as it stands at that moment.
  p.rankingListViewRefreshHandler = [](RankingItemParams& params, int32_t index) {
    auto row = LeagueControl::Find(index);
    ViewControl::GetRankingItemViewData(row.get(),
                                        {.place = RankingPlace::LOBBY_RANK,
                                         .type = row && row->IsMe() ? RankingType::My : RankingType::None,
                                         .leagueClass = int16_t(LeagueControl::LeagueClass()),
                                         .is1stEffect = true,
                                         .sizeRefresh = true},
                                        params);
  };
  return p;
}

LeagueRecordView::Params SongsOfWeek() {
  LeagueRecordView::Params p;
  auto week = VimbrelLeagueControl::LeagueMusics();
  // The slot and its day number are added before the test for songs still to come, which keeps
  // both lists equally long. With Today() at 3, the songs at 0, 1 and 2 are filled in, and later
  // ones keep a null album path, which the view shows as an empty slot.
  for (size_t i = 0; week && i < week->MusicDataArray.size(); i++) {
    auto& record = p.slotParams.emplace_back();
    p.day.push_back(std::to_string(i + 1));
    auto& song = week->MusicDataArray[i];
    if (!song || int32_t(i) >= week->Today()) continue;  // still to come
    record.albumPath = song->AlbumImagePath();
    record.name = song->MusicName();
    // The score is held in 64 bits but shown from 32, so 3,000,000,000 becomes 2,147,483,647 and a
    // negative one becomes 0.
    record.score = int32_t(std::clamp<int64_t>(week->model->musicList[i].score, 0, INT32_MAX));
  }
  return p;
}

// As it stands in memory: whoever opens the window there has just asked for it.
VimbrelLeagueView::Params VimbrelLeague() {
  VimbrelLeagueView::Params p;
  p.timeFunc = &TimeControl::CurrentTime;
  p.leagueEndTime = LeagueControl::EndTime();
  // The dashes stay when there is no rank data. The place and the percentage also keep them while
  // the rank is negative.
  p.rankingIndex = p.percentileIndex = p.totalScoreIndex = "-";
  p.recordParam = SongsOfWeek();
  auto rank = VimbrelLeagueControl::Rank();
  if (!rank) return p;
  auto fill = [](const Ranking* row, RankingItemParams& params) {
    ViewControl::GetRankingItemViewData(row,
                                        {.place = RankingPlace::LOBBY_RANK_VIM,
                                         .type = row && row->IsMe() ? RankingType::My : RankingType::None,
                                         .is1stEffect = true},
                                        params);
  };
  if (rank->Rank >= 0) {
    // Ranks count from 0, so a rank of 0 is shown as 1.
    p.rankingIndex = Grouped(rank->Rank + 1);
    p.percentileIndex = fmt::format("{:.1f}%", rank->Rate);
  }
  p.totalScoreIndex = Grouped(int64_t(rank->TotalScore));
  if (rank->Rank1st) fill(rank->Rank1st.get(), p.ranking1stParam.emplace());
  // A negative slot means that the player isn't in the list; the list then starts from its first
  // row.
  p.rankingItemIndex = std::max(rank->SlotMe, 0);
  p.isVimbrelLeague = VimbrelLeagueControl::IsVimbrelLeague();
  p.count = int32_t(rank->RankingList.size());
  // The handler holds the rank data itself, so the rows keep matching `count` even if newer data
  // replaces it while the window is open.
  p.rankingListViewRefreshHandler = [rank, fill](RankingItemParams& params, int32_t index) {
    fill(rank->GetRanking(index).get(), params);
  };
  return p;
}

Shared<LeaguePopup::Params> LeaguePopupParam(LeagueType type) {
  auto params = std::make_shared<LeaguePopup::Params>();
  params->type = type;
  params->title = T(40103300);
  params->weeklyLeagueTitle = T(40103301);
  params->vimbrelLeagueTitle = T(40103302);
  params->arenaTitle = T(40103303);
  params->today = TimeControl::CurrentTime().ToString();
  params->isHelpActive = Ports::HelpControl_IsEnableHelp();
  params->onWeeklyLeagueReward = &OnWeeklyLeagueReward;
  params->onVimbrelLeagueReward = &OnVimbrelLeagueReward;
  params->onWeeklyLeagueItem = &OnWeeklyLeagueItem;
  params->onWeeklyLeagueRecord = &OnWeeklyLeagueRecord;
  // The weekly part is filled for either type, the Vimbrel part just when the window opens on that
  // league.
  params->weeklyLeagueParam = WeeklyLeague();
  if (type == LeagueType::VimbrelLeague) params->vimbrelLeagueParam = VimbrelLeague();
  return params;
}

AssetControl::DownloadPaths PicturesOfRoom() {
  AssetControl::DownloadPaths pictures;
  for (auto& row : LeagueControl::RankingList()) row->ExtractProfilePath(pictures);
  // The same count as in WeeklyLeague, so the albums loaded here are the ones the window will
  // show.
  for (auto& song : RecordsOf(LeagueControl::MyRanking().get(), songsOfWeek).slotParams)
    AssetControl::AddPathSafe(&pictures, song.albumPath);
  return pictures;
}

Task Open(LeagueType type) {
  auto params = LeaguePopupParam(type);
  LoadingIndicator::Active();
  // The coroutine rests here until the textures have been dealt with; only then does the indicator
  // go and the popup open.
  co_await answered<>([](auto done) { AssetControl::PreloadTexture(PicturesOfRoom(), done); });
  LoadingIndicator::Complete();
  auto closed = [](const Ref<Popup>& popup, const PopupResult& result) {
    if (popup) popup->RemoveEvent(LeaguePopup::EVENT::Help);
    if (!result.isX) return;  // the player goes elsewhere
    if (auto done = std::exchange(completed, nullptr)) done();
  };
  ViewControl::OpenPopup("Custom/Popup_League_Weekly", params, closed, [](const Ref<Popup>& popup) {
    // Removed before it is bound, so that one touch on help can't run two handlers.
    popup->RemoveEvent(LeaguePopup::EVENT::Help);
    popup->BindEvent(LeaguePopup::EVENT::Help, [window = popup.as<LeaguePopup>()](auto&&...) { OnHelp(window); });
  });
}

}  // namespace

void LeagueAssist::Open(std::function<void()> closed, LeagueType type) {
  // Must be set before the task starts, since closing the popup reads it.
  completed = std::move(closed);
  CoroutineTaskManager::AddTask(::Open(type));
}
