// What a season pass with a thousand tiers costs, thousands of missions that go on at once, and whether anything stays
// behind when the popups are closed.
#include "app/overlays/loading_indicator.h"
#include "benchmarks/frames.h"
#include "benchmarks/measure.h"
#include "events/hub/event_management_control.h"
#include "events/missions/event_mission_control.h"
#include "events/missions/mission_control.h"
#include "events/pass/screens/star_pass_popup.h"
#include "events/pass/star_pass_assist.h"
#include "events/pass/star_pass_control.h"
#include "foundation/event_bus.h"
#include "net/network_control.h"
#include "net/time_control.h"
#include "server/grant.h"
#include "tests/support/allocations.h"
#include "tests/support/demo_tables.h"
#include "tools/tours/gallery_popups.h"
#include "wallet/user_control.h"

namespace {

// Tiers serve as int16_t keys and loop counters below, so this must stay under 32,767.
constexpr int16_t tiers = 1000, thePass = 1;

// The same reward for each tier, for the client.
template <class Reward>
void FillTiers() {
  // Stays as constructed if the pass has no row for tier 1, and all tiers then repeat that empty
  // reward.
  Reward first;
  for (auto row : Storage<int16_t, Reward>::Values())
    if (row->starPassID == thePass && row->passTier == 1) first = *row;
  std::vector<Shared<Reward>> rows;
  for (int16_t tier = 1; tier <= tiers; tier++) {
    rows.push_back(std::make_shared<Reward>(first));
    // Code is the storage key, so each copy needs its own: 1 to 1000, the same as its tier.
    rows.back()->code = rows.back()->passTier = tier;
  }
  Storage<int16_t, Reward>::Open(rows, [](auto& row) { return row.code; });
}

// For the server: all tiers are reached, and none is taken.
void ServeThePass(standin::Server& server) {
  // The answer is the same at each call, whatever has been claimed since.
  server.on("StarPass", "getPassStatus", [](auto&, auto&, standin::Answer& answer) {
    Json::Array rewards;
    for (int tier = 1; tier <= tiers; tier++)
      rewards.push_back(Json::Object{
          {"tier",              tier },
          {"freePassReward",    false},
          {"premiumPassReward", false}
      });
    answer.result = Json::Array{
        Json::Object{{"starPassID", thePass},
                     {"tier", tiers},
                     {"experience", 0},
                     {"premium", false},
                     {"createdAt", 0},
                     {"tierRewards", std::move(rewards)}}
    };
  });
}

void SignIn(standin::Server& server) {
  Player player;
  // The new player lives in the server's world, so only the id and the token are carried out of
  // this call.
  server.run([&](standin::World& world) {
    auto& added = world.players.add();
    Client::setUserObjectID(added.objectID);
    Client::accessToken = Client::accessTokenNext = added.newToken();
    player.objectID = added.objectID;
  });
  UserControl::Open(player);
}

// Sends a request and steps the game until its callback has come. The callback writes to a local
// variable, so this can't return earlier, and without a callback it doesn't return at all.
void Ask(Headless& game, void (*ask)(std::function<void(int32_t)>)) {
  bool isKnown = false;
  ask([&](int32_t) { isKnown = true; });
  while (!isKnown) game.step(0.001);
}

// Measures opening, flinging and claiming first, and then opens and closes the pass 100 times to
// see what stays behind. The numbers to compare with are taken after one full opening, so that
// what is loaded once doesn't count as left over.
void MeasurePass(Headless& game) {
  auto open = [] { StarPassAssist::Open({}, StarPassAssist::OPEN_TYPE::TIER_REWARD_VIEW, {}, thePass); };
  // The second of frames after OnX gives the popup time to go before anything is counted.
  auto close = [&] {
    Popup::Focused()->OnX();
    game.run(1);
  };
  auto parts = [] { return findAll<Component>(true).size(); };
  // Counts the allocations of one notification. A closed popup that is still registered would do
  // its work here and raise the number.
  auto costOfNews = [] {  // who still listens does something
    auto before = allocations();
    BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::EventNewMark);
    return allocations() - before;
  };
  open();  // brings its pictures
  game.run(1);
  close();
  auto partsBefore = parts();
  auto newsBefore = costOfNews();
  auto memoryBefore = Megabytes();

  // Three tallies over the same game, so that each part has its own sum and longest frame.
  Frames opening{game}, flying{game}, claiming{game};
  // The opening happens inside the first of the ten frames, so its cost is in both the sum and the
  // longest.
  opening.run(10, open);
  fmt::print("opening a pass of {} tiers       {:.1f} ms, the longest frame {:.1f} ms, {} rows\n", tiers, opening.sum,
             opening.longest, findAll<StarPassTierRewardCellView>().size());
  auto list = Popup::Focused().as<StarPassPopup>()->rewardView->scroller;
  list->SetScrollPosition(0);
  // The speed is set anew before each step, so the list can't slow down during the 300 frames.
  for (int i = 0; i < 300; i++) flying.run(1, [&] { list->GetScrollView()->velocity = {0, 12'000}; });
  // Rows count from 0 and tiers from 1: a last visible row 41 is printed as tier 42.
  fmt::print("flinging its list                  {:.2f} ms a frame, the longest {:.1f} ms, as far as tier {}\n",
             flying.sum / flying.count, flying.longest, list->LastVisible() + 1);
  claiming.run(60, [] { Popup::Focused().as<StarPassPopup>()->OnClickRewardAllBtn(); });
  while (LoadingIndicator::IsActive()) claiming.run(1);
  fmt::print("receiving all of it                {:.1f} ms, the longest frame {:.1f} ms\n", claiming.sum,
             claiming.longest);
  // Clears what the claim has left open: the pass is closed with OnX, any other popup with OnOk
  // once it has opened, and one still opening waits for the next round. The limit is 30 seconds of
  // game time, so about 60 rounds.
  for (double end = Time::now() + 30; Popup::OpenCount() > 0 && Time::now() < end; game.run(0.5))
    if (auto popup = Popup::Focused(); popup.as<StarPassPopup>())
      popup->OnX();
    else if (popup->IsOpened())
      popup->OnOk();

  for (int i = 0; i < 100; i++) {
    open();
    game.run(0.2);
    close();
  }
  // The numbers in brackets are from before the 100 openings. If nothing stays behind, the counts
  // of components and allocations match them.
  fmt::print(
      "after 100 openings                 {} components ({} after the first), {} allocations by news ({}), "
      "{:.0f} MB ({:.0f})\n",
      parts(), partsBefore, costOfNews(), newsBefore, Megabytes(), memoryBefore);
}

// One answer that tells of 5000 steps.
void MeasureProgress(Headless& game, standin::Server& server) {
  // Needs a weekly list with at least one mission, so GetMissionList must have been answered
  // before.
  auto mission = MissionControl::GetDisplayList(MissionControl::Weekly)->front()->info;
  // Captures by value, because the handler stays with the server after this function has returned.
  server.on("Mission", "getEventMissionList", [=](auto&, auto&, standin::Answer& answer) {
    Json::Array steps;
    for (int i = 0; i < 5000; i++) steps.push_back(Json::parse(toText(mission)));
    answer.push("updateMissionProgress", std::move(steps));
  });
  // The time covers the whole exchange, including the server's making of the 5000 steps.
  double all = Measure([&] { Ask(game, &EventMissionControl::GetEventMissionList); });
  fmt::print("an answer with 5000 steps          {:.1f} ms\n", 1e3 * all);
}

// The lobby asks for these in each frame.
void MeasurePolls() {
  auto poll = [] {
    StarPassAssist::IsRefreshStarPassInfo();
    StarPassAssist::IsMissionChanged(TimeControl::CurrentTime());
    EventManagementControl::IsRefreshSpecialTime();
    EventManagementControl::IsEvent();
    MissionControl::IsListDue();
  };
  // One round before the count, so that what is allocated only at first use stays out of it.
  poll();
  auto before = allocations();
  double all = Measure([&] {
    for (int i = 0; i < 1000; i++) poll();
  });
  fmt::print("1000 rounds of the lobby's polls   {:.2f} ms, {} allocations\n", 1e3 * all, allocations() - before);
}

// The order matters. The address is mapped before the network opens, the demo tables are there
// before FillTiers copies a row from them, and the reward controls open after the storage has its
// 1000 tiers. ServeThePass comes before the question it answers, and MeasureProgress comes last,
// as it replaces the answer for event missions.
void MeasureEvents() {
  standin::Server server({.content = DemoTables::folder()});
  Headless game;
  mapAddress(standin::homeAddress, server.address());
  PopupGallery::OpenStage();
  NetworkControl::Open();
  game.runUntil(&NetworkControl::IsDone);
  DemoTables tables(server);
  SignIn(server);
  FillTiers<FreePassRewardData>();
  FillTiers<PremiumPassRewardData>();
  FreePassRewardControl::Open();
  PremiumPassRewardControl::Open();
  // The pass itself must allow as many tiers as there are now rewards.
  StarPassControl::Find(thePass)->model->passMaxTier = tiers;
  ServeThePass(server);
  Ask(game, &StarPassControl::GetStarPassState);
  Ask(game, &MissionControl::GetMissionList);
  Ask(game, &EventMissionControl::GetEventMissionList);
  MeasurePolls();
  MeasurePass(game);
  MeasureProgress(game, server);
  UserControl::Close();
  NetworkControl::Close();
}

Bench events{"events", MeasureEvents};

}  // namespace
