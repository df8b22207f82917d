/*
 * Shows the ranking of the selected song season by season, in a popup whose pages can be turned.
 * Open starts Show, which lists the pages, fetches the last one and opens the popup only when that
 * season is ready; Bind then ties the popup's events to their actions. Turning a page goes through
 * Turn to the same Fetch, now with the popup already open. Fetch gets the player's own records
 * first and the ranking second, because SeasonOf merges both into rows, rank, score and rewards.
 */
#include "music/new_world_record_assist.h"

#include "app/overlays/loading_indicator.h"
#include "app/popups/notices/feature.h"
#include "app/ports/settings.h"
#include "app/scenes/scene_control.h"
#include "app/texts/date_text.h"
#include "app/texts/locale.h"
#include "carddata/master/card_control.h"
#include "carddata/widgets/card_view_data.h"
#include "content/local_paths.h"
#include "content/preload.h"
#include "device/audio/sound_fx.h"
#include "foundation/format.h"
#include "foundation/string.h"
#include "foundation/task_manager.h"
#include "foundation/time.h"
#include "leagues/players/league_user_info_assist.h"
#include "music/record_control.h"
#include "music/rules/world_record_rows.h"
#include "music/screens/new_world_record_popup.h"
#include "music/world_record_control.h"
#include "net/response_code.h"
#include "stage/game_control.h"
#include "wallet/user_control.h"

namespace {

using Season = NewWorldRecordPopup::Season;
using Answer = std::function<void(bool isAll)>;

constexpr int16_t noSeason = -1;
constexpr size_t listed = 100;  // places

// --- What a season shows

// A card for each member of the group, in their order.
std::vector<CardSmallViewParams> CardsOf(const Song& song, const std::vector<LeaderCard>& played) {
  std::vector<CardSmallViewParams> cards;
  if (!song.Group) return cards;
  for (auto& artist : song.Group->ArtistList()) {
    // Members that are not to be exposed get no card at all, not even an empty one.
    if (!artist || artist->Type()->ViewType() == ArtistViewType::UNEXPOSE) continue;
    auto isTheirs = [&](auto& each) {
      auto card = CardControl::Find(each.cardID);
      // Cards are matched by artist, not by place in the list. A played card that the tables don't
      // know matches nobody.
      return card && card->ArtistCode() == artist->Code();
    };
    auto found = std::ranges::find_if(played, isTheirs);
    // A member without a played card still takes a place, shown by the artist alone. In the other
    // case the card can be looked up again without a check, as isTheirs has already found it.
    cards.push_back(found == played.end() ? ViewControl::GetSmallCardViewData(nullptr, artist)
                                          : ViewControl::SetCardSmall(*CardControl::Find(found->cardID), found->grade,
                                                                      found->level, false));
  }
  return cards;
}

WorldRecordItemCellView::Param RowOf(const Song& song, const WorldRecordRow& row) {
  return {.objectID = row.user.objectID,
          .profilePath = ViewControl::ToProfilePath(row.user.profileCode.value_or(-1)),
          .specialUserCode = row.user.specialUserCode,
          .nickname = row.user.nickname,
          .score = Grouped(row.score),
          .updateAt = DateText(TimeExtension::MsToDateTime(row.updatedAt), T(100102016)),
          .isSelect = row.isMe,
          .onCardListBtn = false,
          .cards = CardsOf(song, row.cards)};
}

std::vector<RewardTier> PlaceRewards(int16_t season) {
  std::vector<RewardTier> tiers;
  for (auto& row : WorldRecordControl::FindSaesonDataList(season)) {
    auto& tier = tiers.emplace_back();
    // The tier is already in the list here, so the first one is titled "1". The titles rest on the
    // order of the season's data.
    tier.title = std::to_string(tiers.size());
    for (size_t i = 0; i < 3; i++)
      if (auto icon = row->Icon(i)) tier.items.push_back({icon, Grouped(row->Quantity(i))});
  }
  return tiers;
}

// Each song that the player has qualified for gives the same, up to a number of songs.
Season::Achievement AchievementOf(const WorldRecordControl::Data& season, int32_t songs) {
  int32_t most = season.MaxRewardAchieveCount(), each = season.Quantity(0);
  // With a limit of 50 songs and 10 for each, 60 songs give 500 and the count is coloured; 50
  // songs also give 500, but the count stays plain.
  auto count = songs > most ? fmt::format("<color=#FFB0C0>{}</color>", songs) : std::to_string(songs);
  return {.reward = season.Icon(0),
          .songs = Text::Format(T(100102010), count, most),
          .available = Grouped(std::min(songs, most) * each),
          .each = Grouped(each)};
}

Season NoSeason() {
  Season season;
  season.period = T(100102020);
  season.myRank = "-";
  season.myScore = T(40103332);
  return season;
}

// Joins the player's own record with the ranking list, so that rank and score agree with the rows
// on show. noSeason must not come here, as the season's data is used right away; Fetch answers
// that page earlier.
Season SeasonOf(const Song& song, int16_t code, const RecordControl::WorldRecords& mine,
                const MusicRankingControl::Data& ranking) {
  auto data = WorldRecordControl::FindSeasonData(code);
  OwnWorldRecord own{.user = {}, .cards = mine.Cards};
  if (auto me = UserControl::Me()) own.user = *me;
  if (!mine.Records.empty()) {
    own.score = mine.Records.front().highscore;
    own.updatedAt = mine.Records.front().updatedAt;
  }
  Season season;
  season.isPeriod = true;
  season.period = data->PeriodText();
  // The server's rank is only the starting value, for a player who is not among the rows. Without
  // a score there is no rank, whatever the server says.
  int32_t rank = own.score > 0 ? mine.Rank : -1;
  for (auto& row : WorldRecordRows(ranking.List, data->DisplayTerm(), own)) {
    // The row isn't added yet, so the number of rows is its place from 0: the player's row after
    // four others gives 4, shown as "5" below.
    if (row.isMe) rank = int32_t(season.rows.size()), own.score = row.score;
    season.rows.push_back(RowOf(song, row));
  }
  season.myRank = rank < 0 ? "-" : Grouped(rank + 1);
  season.myScore = own.score < 1 ? T(40103332) : Grouped(own.score);
  // The version decides which kind of reward the season has: by place in the ranking, or by the
  // number of songs qualified for.
  if (data->Version())
    season.places = PlaceRewards(code);
  else
    season.achievement = AchievementOf(*data, mine.AchievementCount);
  bool isForHolderAlone = season.places.size() == 1;
  // With a reward for the first place alone, only the holder is listed. Otherwise there are 100
  // rows: 37 players leave 63 blank ones. Rank and score were taken before this cut, so a player
  // in fifth place still sees "5".
  season.rows.resize(isForHolderAlone ? 1 : listed);
  return season;
}

std::vector<Shared<DownloadPath>> GetPreloadTexturePath(const Season& season) {
  std::vector<Shared<DownloadPath>> pictures;
  for (auto& row : season.rows) AssetControl::AddPathSafe(&pictures, row.profilePath);
  for (auto& tier : season.places)
    for (auto& item : tier.items) AssetControl::AddPathSafe(&pictures, item.icon);
  if (season.achievement) AssetControl::AddPathSafe(&pictures, season.achievement->reward);
  return pictures;
}

// --- The flow

// None: the server has failed, and the player knows.
Task Fetch(Shared<Song> song, int16_t code, std::optional<Season>& season) {
  // This page has nothing to ask the server for, so it is done before the loading indicator
  // appears.
  if (code == noSeason) {
    season = NoSeason();
    co_return;
  }
  LoadingIndicator::Active();
  using Records = std::pair<int32_t, RecordControl::WorldRecords>;
  // The answer comes as two arguments but is awaited as one value, hence the pair. It holds a copy
  // of the records, which are passed by reference and are needed after the callback has returned.
  auto [result, mine] = co_await answered<Records>([&](auto done) {
    RecordControl::GetMyWorldRecords([done](int32_t code, auto& records) { done(Records(code, records)); },
                                     song->Code(), code);
  });
  if (result == ResponseCode::OK) {
    auto ranking = co_await answered<Shared<MusicRankingControl::Data>>(
        [&](auto done) { MusicRankingControl::LoadRankData(song->Code(), code, false, MusicRank::Type::Full, done); });
    season = SeasonOf(*song, code, mine, *ranking);
    // The season is handed on only after its pictures have been through the preload, for the first
    // page as for each turned one.
    co_await answered<>([&](auto done) { AssetControl::PreloadTexture(GetPreloadTexturePath(*season), done); });
  }
  LoadingIndicator::Complete();
  // An empty season here means that the result wasn't OK. The caller goes on only after the error
  // popup has answered.
  if (!season) co_await answered([](auto done) { ViewControl::OpenGetRecordErrorPopup(done); });
}

Task Turn(Ref<NewWorldRecordPopup> popup, Shared<Song> song, std::vector<int16_t> pages, int32_t page) {
  // One comparison guards both ends: page -1 becomes a huge number as size_t and is refused like a
  // page past the last.
  if (size_t(page) >= pages.size()) co_return;
  std::optional<Season> season;
  co_await Fetch(song, pages[size_t(page)], season);
  // After a failure the popup stays on the season it was showing.
  if (season) popup->ShowSeason(page, std::move(*season));
}

// Another player's records. From there the way may lead to another screen.
void ShowUserInfo(Ref<NewWorldRecordPopup> popup, int64_t objectID) {
  SoundFx::Play(AssetControl::SOUND_SELECT);
  popup->HidePopupBase();
  LeagueUserInfoAssist::Open(objectID, LeagueUserInfoAssist::TYPE::Weekly, [popup](bool isChangeScene) {
    if (isChangeScene)
      Popup::CloseAll(false);
    else if (popup)
      popup->ShowPopupBase();
  });
}

void Bind(Ref<NewWorldRecordPopup> popup, const Shared<Song>& song, const std::vector<int16_t>& pages,
          const Answer& closed) {
  using enum NewWorldRecordPopup::EVENT;
  auto bindPage = [=](NewWorldRecordPopup::EVENT event, int32_t step) {
    popup->BindEvent(event, [=](int32_t, const Value& page) {
      SoundFx::Play(AssetControl::SOUND_SELECT);
      // The event carries the page that the popup shows, and step leads to its neighbour. Song and
      // pages are captured by value, because the handlers run long after Bind has returned.
      popup->startTask(Turn(popup, song, pages, int32_t(std::get<int64_t>(page)) + step));
    });
  };
  bindPage(Left, -1);
  bindPage(Right, 1);
  popup->BindEvent(AllClose, [=](auto&&...) {
    SoundFx::Play(AssetControl::SOUND_CANCEL);
    popup->Abort();
    closed(true);
  });
  popup->BindEvent(UserInfo, [=](int32_t, const Value& id) { ShowUserInfo(popup, std::get<int64_t>(id)); });
  popup->BindEvent(Guide, [=](auto&&...) {
    SoundFx::Play(AssetControl::SOUND_SELECT);
    popup->HidePopupBase();
    Ports::GuideAssist_Open(Ports::GuideType::WorldRecord, [popup] {
      if (popup) popup->ShowPopupBase();
    });
  });
}

// The seasons of the last years; and a page that says so when none is on.
std::vector<int16_t> Pages() {
  auto pages = WorldRecordControl::GetWorldRecordCodes(RecordControl::MaxRecrodYear);
  // The list is never empty after this, which Show relies on when it takes the last page. With two
  // past seasons and none on now there are three pages, and the third says so.
  if (pages.empty() || RecordControl::GetCurrentWorldRecordCode() == noSeason) pages.push_back(noSeason);
  return pages;
}

Task Show(Shared<Song> song, Answer closed) {
  auto pages = Pages();
  std::optional<Season> season;
  // Noted before the wait: if the scene has changed when Fetch is done, the popup is not opened,
  // and closed gets false as it does after a failed fetch.
  int32_t screen = SceneControl::Generation();
  co_await Fetch(song, pages.back(), season);
  if (!season || screen != SceneControl::Generation()) co_return closed(false);

  auto params = std::make_shared<NewWorldRecordPopup::Params>();
  if (auto texts = LocalePopupControl::Find(88)) params->title = texts->Title();
  ViewControl::GetAlbumItemViewData(*song, params->musicParam);
  params->picture = song->AlbumImagePath();
  params->season = std::move(*season);
  params->pageCount = int32_t(pages.size());
  // Pages count from 0, and the one fetched above is the last. Both must name the same page, since
  // Left and Right step from this number.
  params->page = params->pageCount - 1;
  params->isHelpActive = Ports::HelpControl_IsEnableHelp();
  auto opened = ViewControl::OpenPopup("Custom/Popup_MyRecord_WorldRecord", params, ViewControl::Telling([closed] {
                                         SoundFx::Play(AssetControl::SOUND_CANCEL);
                                         closed(false);
                                       }));
  if (auto popup = opened.as<NewWorldRecordPopup>()) Bind(popup, song, pages, closed);
}

}  // namespace

void NewWorldRecordAssist::Open(Answer closed) {
  auto song = GameControl::SelectedMusic();
  // Without a selected song closed is answered at once, inside this call, and no task is started.
  if (!song) return closed(false);
  CoroutineTaskManager::AddTask(Show(song, closed));
}
