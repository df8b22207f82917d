/*
 * Shows another player's cards, statistics and best songs in a popup. Open fetches the player,
 * then the card book, then the pictures, and opens the popup only when all that it needs has
 * arrived. The player, the window and the caller's callback live in one `state`, which the button
 * handlers and the parameter getters read, so it serves one window at a time. Both a failure and
 * the closing of the popup end in Complete, which tells the caller whether the player has left for
 * another scene.
 */
#include "leagues/players/league_user_info_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "app/scenes/scene_control.h"
#include "app/texts/locale.h"
#include "app/uri_execute.h"
#include "cards/book/card_book_control.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "leagues/arena/arena_assists.h"
#include "leagues/players/player_cards.h"
#include "leagues/players/screens/league_user_info_popup.h"
#include "leagues/weekly/league_reward_info_assist.h"
#include "lobby/backgrounds/lobby_bg_data_control.h"
#include "music/music_control.h"
#include "net/response_code.h"
#include "settings/guide_assist.h"
#include "stage/game_control.h"
#include "wallet/player_info.h"
#include "wallet/user_statistics.h"

// Another player's cards and songs.

namespace {

using TYPE = LeagueUserInfoAssist::TYPE;
using Window = Ref<LeagueUserInfoPopup>;

struct State {
  std::function<void(bool)> completed;
  TYPE viewType{};
  OtherPlayer player;
  Window popup;
  bool isChangeScene = false;
} state;

// The state is emptied before the callback runs, so the callback may open another player without
// having the new state wiped afterwards.
void Complete() {
  auto last = std::exchange(state, {});
  if (last.completed) last.completed(last.isChangeScene);
}

void Leave() {
  // Set before closing, because the close leads to Complete, which hands this flag on.
  state.isChangeScene = true;
  if (state.popup) state.popup->Close();
}

const Ranking* ShownRow() {
  if (state.viewType == TYPE::Arena) return state.player.arena.get();
  return state.player.weekly.get();
}

// --- Its buttons

std::function<void()> ShowingAgain(Window window) {
  return [window] {
    if (window) window->Show();
  };
}

void OnClickHelp(Window window) {
  PlaySelectSound();
  window->Hide();
  GuideAssist::Open(GuideAssist::GuideType::WeeklyLeague, [window](bool isOk) {
    if (!isOk) ShowingAgain(window)();
  });
}
void OnEventStatCardbook(Window) {
  PlaySelectSound();
  LoadingIndicator::Active();
  SceneControl::OpenScene(SCENE_TYPE::CardBook);
  Leave();
}
void OnEventRewardInfo(Window window) {
  PlaySelectSound();
  window->Hide();
  if (state.viewType == TYPE::Arena)
    ArenaRewardInfoAssist::Open(ShowingAgain(window));
  else
    LeagueRewardInfoAssist::Open(ShowingAgain(window));
}
void OnEventSwitchInfo(Window window) {
  PlaySelectSound();
  // TotalScore and TopScore read the view type when they are asked, so it has to change before the
  // scores are refreshed.
  state.viewType = state.viewType == TYPE::Weekly ? TYPE::Arena : TYPE::Weekly;
  window->RefreshScore();
}
void OnEventRecord(bool isArena, int32_t index) {
  PlaySelectSound();
  // The row follows the list that was touched, not the view type. Without a row or a song the
  // touch is heard but the window stays.
  const Ranking* row = state.player.weekly.get();
  if (isArena) row = state.player.arena.get();
  int16_t song = row ? row->GetRecordMusic(index) : int16_t(-1);
  if (song < 0) return;
  GameControl::LeagueMode = GameControl::LEAGUE_TYPE::Weekly;
  Leave();
  UriExecuteControl::OpenUri(fmt::format("zv://selectmusic?music={}", song));
}

// --- What it shows

InfoTotalScoreView::Params TotalScore() {
  auto row = ShownRow();
  return {.titleText = T(40103004),
          .scoreText = StringExtension::ToCommaSeparatedStringI(row ? row->Score : 0, 3),
          .btnRewardInfoText = T(state.viewType == TYPE::Arena ? 40103326 : 40103308)};
}
InfoTopScoreView::Params TopScore() {
  // As many slots as the row has records; a null row or one without a record gives none.
  auto songsOf = [](const Ranking* row) { return RecordsOf(row, row && row->Record ? row->Record->List.size() : 0); };
  // Without an arena row there is nothing to switch to.
  return {.btnSwitchEnable = state.player.arena != nullptr,
          .btnSwitchText = T(state.viewType == TYPE::Arena ? 30203002 : 43000001),
          .isWeeklyView = state.viewType == TYPE::Weekly,
          .weeklyRecordViewParam = songsOf(state.player.weekly.get()),
          .arenaRecordViewParam = songsOf(state.player.arena.get())};
}

Shared<LeagueUserInfoPopup::Params> PopupParam() {
  auto params = std::make_shared<LeagueUserInfoPopup::Params>();
  // Relies on a weekly row being there, which Open checks before it gets this far.
  params->title = Text::Format(T(40103040), state.player.weekly->Name());
  params->btnOkText = T(21600000);
  params->titleProfilePath = ViewControl::ToProfilePath(state.player.weekly->ProfileCode());
  params->onEventStatCardbook = &OnEventStatCardbook;
  params->onEventRewardInfo = &OnEventRewardInfo;
  params->onEventSwitchInfo = &OnEventSwitchInfo;
  params->onEventRecord = &OnEventRecord;
  // These getters read `state.player` when they are called, so the player must stay there as long
  // as the window is open.
  params->getInfoBasicParams = [](auto& card) { FillBasicCard(card, state.player); };
  params->getInfoStatisticsParams = [](auto& card) { FillStatisticsCard(card, state.player); };
  params->getInfoTotalScoreParams = &TotalScore;
  params->getInfoTopScoreParams = &TopScore;
  return params;
}

// --- The requests. What fails leaves its part empty.

Task Ask(int64_t objectID, OtherPlayer& player) {
  // The three requests run one after another. Each calls `done` on failure too, as the coroutine
  // would otherwise never go on. `player` may be captured by reference because it lives in Open,
  // which waits for this task.
  co_await answered<>([&](auto done) {
    UserControl::GetUserInfo(objectID, [&player, done](int32_t result, int32_t leagueClass, auto weekly, auto arena) {
      if (result == ResponseCode::OK) player.leagueClass = leagueClass, player.weekly = weekly, player.arena = arena;
      done();
    });
  });
  co_await answered<>([&](auto done) {
    UserControl::GetOtherPlayerInfo(objectID, [&player, done](int32_t, auto profile) {
      if (profile) player.profile = CopyOf(*profile);
      done();
    });
  });
  co_await answered<>([&](auto done) {
    UserControl::GetOtherStatistics(objectID, [&player, done](int32_t result, auto list) {
      if (result == ResponseCode::OK) player.Keep(list);
      done();
    });
  });
}

AssetControl::DownloadPaths PicturesOf(const OtherPlayer& player) {
  AssetControl::DownloadPaths pictures;
  player.weekly->ExtractPath(pictures);
  for (auto& record : player.weekly->Record->List)
    if (auto song = MusicControl::GetData(record.MusicID)) AssetControl::AddPathSafe(&pictures, song->AlbumImagePath());
  // A player without a chosen background is looked up as -1, and nothing is added if no background
  // is found.
  if (auto background = LobbyBgDataControl::Find(player.profile->repLobbyBgCode.value_or(-1)))
    AssetControl::AddPathSafe(&pictures, background->BgImageLarge());
  return pictures;
}

Task Open(int64_t objectID) {
  constexpr int32_t playerFailed = 2055, bookFailed = 2056;
  using Book = std::pair<int32_t, Shared<CardBookControl::Info>>;
  // Takes the indicator away first, then waits until the player has answered the message.
  auto fail = [](int32_t code) {
    LoadingIndicator::Complete();
    return answered<bool>([code](auto done) { ViewControl::OpenLocalePopup(code, done); });
  };
  LoadingIndicator::Active();
  OtherPlayer player;
  co_await Ask(objectID, player);
  // The arena row may be missing; it only takes away the switch.
  if (!player.weekly || !player.profile || !player.statistics) {
    co_await fail(playerFailed);
    // The flag was never set on this path, so the caller hears false and can show its own window
    // again.
    co_return Complete();
  }
  auto [result, book] = co_await answered<Book>([&](auto done) {
    CardBookControl::GetList(false, objectID, [done](int32_t code, auto found) { done({code, found}); });
  });
  if (result != ResponseCode::OK || !book) {
    co_await fail(bookFailed);
    co_return Complete();
  }
  // The pictures are loaded after the last check that can fail, so none are fetched for a window
  // that won't open.
  co_await answered<>([&](auto done) { AssetControl::PreloadTexture(PicturesOf(player), done); });
  book->Person = player.weekly->User;
  book->Sort();
  // Both names share one object, so a change made through one is seen through the other.
  CardBookControl::OthersInfo = CardBookControl::SharedInfo = book;
  LoadingIndicator::Complete();

  // Has to come before PopupParam, which reads the player from the state.
  state.player = std::move(player);
  ViewControl::OpenPopup(
      "Custom/Popup_League_UserInfo", PopupParam(), ViewControl::Telling(&Complete), [](const Ref<Popup>& popup) {
        // Known only once the popup exists; until then Leave has nothing to close.
        state.popup = popup.as<LeagueUserInfoPopup>();
        popup->RemoveEvent(LeagueUserInfoPopup::EVENT::GUIDE);
        popup->BindEvent(LeagueUserInfoPopup::EVENT::GUIDE, [](int32_t, const Value&) { OnClickHelp(state.popup); });
      });
}

}  // namespace

void LeagueUserInfoAssist::Open(int64_t userObjectID, TYPE type, std::function<void(bool)> completed) {
  // Starts from a blank state, so the last player, window and scene flag don't carry over. The
  // callback is stored before the task starts because a failing request already needs it.
  state = {};
  state.completed = std::move(completed);
  state.viewType = type;
  CoroutineTaskManager::AddTask(::Open(userObjectID));
}
