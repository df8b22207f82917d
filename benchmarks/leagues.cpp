// What the rankings of the leagues cost.
#include "app/popups/view_control.h"
#include "benchmarks/catalogue.h"
#include "benchmarks/measure.h"
#include "leagues/screens/league_popup.h"
#include "leagues/vimbrel/vimbrel_league_control.h"
#include "leagues/weekly/league_control.h"
#include "net/time_control.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// One player, and fillers at all other places.
void Room(int32_t places, int16_t songs) {
  // Needs a signed-in user, whose id, name and card fill the only row given. With 20 places, the
  // other 19 are left to LeagueControl::Open.
  MakeCatalogue(songs);
  // The limit is shared by the whole program, so the old value is kept and put back at the end.
  auto usual = std::exchange(LeagueControl::MaxCount, places);
  LeagueWeeklyInfo info;
  auto& row = info.ranking.emplace_back();
  row.objectID = UserControl::ObjectID();
  row.nickname = UserControl::Nickname();
  row.leaderCard = UserControl::Me()->leaderCard;
  row.musicID = {1, 2, 3, 4, 5};
  row.score = {900'000, 800'000, 700'000, 600'000, 500'000};
  double took = Measure([&] { LeagueControl::Open(info); });
  fmt::print("a room of {:5} places, {:5} songs {:8.3f} ms\n", places, songs, 1e3 * took);
  LeagueControl::MaxCount = usual;
}

// The rows are in order from the start: rank 0 has 1,000,000 points and each next rank one less,
// so rank 99,999 has 900,001. The ids begin at 1,000,000 and don't repeat.
VimbrelLeagueRank RankingOf(int32_t rows) {
  VimbrelLeagueRank reply;
  for (int32_t rank = 0; rank < rows; rank++) {
    auto& row = reply.rankList.emplace_back();
    row.objectID = 1'000'000 + rank;
    row.nickname = "Mina";
    row.rank = rank;
    row.totalScore = 1e6 - rank;
  }
  return reply;
}

void Ranks(int32_t rows) {
  auto reply = RankingOf(rows);
  // The reply is made beforehand, so the time is that of building RankData from it and destroying
  // it again.
  fmt::print("a ranking of {:7} rows          {:8.3f} ms\n", rows,
             1e3 * Measure([&] { VimbrelLeagueControl::RankData ranking(reply, DateNone); }));
}

void Scroll(SignedInWalk& walk, int32_t rows) {
  VimbrelLeagueControl::RankData ranking(RankingOf(rows), DateNone);
  auto params = std::make_shared<LeaguePopup::Params>();
  params->weeklyLeagueParam.timeFunc = &TimeControl::CurrentTime;
  params->weeklyLeagueParam.count = rows;
  // Refers to the local ranking, so the popup is closed and given half a second before this
  // function returns.
  params->weeklyLeagueParam.rankingListViewRefreshHandler = [&](RankingItemParams& row, int32_t index) {
    row.rank = index;
    // The remainder keeps any index inside the list, even if that holds fewer entries than rows:
    // with 100 entries, row 250 shows entry 50. The list mustn't be empty.
    row.nickname = ranking.RankingList[size_t(index) % ranking.RankingList.size()]->Name();
  };
  auto popup = ViewControl::OpenPopup("Custom/Popup_League_Weekly", params).as<LeaguePopup>();
  walk.game.run(1);
  auto& list = *popup->weeklyLeague->scroller;
  double rowHeight = list.ContentSize() / rows;
  fmt::print("a frame, a row further of {:7} {:8.3f} ms\n", rows,
             1e3 * Measure([&] {
               // Moves on by one average row, so each frame has a new row to fill. At half the
               // content it starts again from the top, well before the end of the list.
               list.SetScrollPosition(std::fmod(list.ScrollPosition() + rowHeight, list.ContentSize() / 2));
               walk.game.step();
             }));
  // The difference from the line before is the price of moving by a row.
  fmt::print("a frame at rest                    {:8.3f} ms\n", 1e3 * Measure([&] { walk.game.step(); }));
  popup->Close();
  walk.game.run(0.5);
}

void AskServer(SignedInWalk& walk) {
  // Times a request from its sending to its callback, with steps of 0.001 in between to keep the
  // wait fine-grained. Each round has its own flag, and it ends only when the callback comes.
  auto ask = [&](void (*request)(std::function<void(int32_t)>)) {
    return 1e3 * Measure([&] {
             bool isThere = false;
             request([&](int32_t) { isThere = true; });
             while (!isThere) walk.game.step(0.001);
           });
  };
  fmt::print("the server's room                  {:8.3f} ms\n", ask(&LeagueControl::GetRank));
  fmt::print("its ranking among 100,000          {:8.3f} ms\n", ask(&VimbrelLeagueControl::GetRank));
}

// Signing in comes first, as Room reads the user, and the user is closed only after the last
// request.
Bench bench{"leagues", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              for (int32_t places : {20, 1000})
                for (int16_t songs : {24, 1000}) Room(places, songs);
              for (int32_t rows : {100, 100'000}) Ranks(rows);
              Scroll(walk, 100'000);
              AskServer(walk);
              UserControl::Close();
            }};

}  // namespace
