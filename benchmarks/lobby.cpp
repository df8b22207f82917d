// What players wait for in the lobby, and what its lists cost.
#include "app/popups/view_control.h"
#include "benchmarks/measure.h"
#include "foundation/event_bus.h"
#include "lobby/info/screens/info_user_search_popup.h"
#include "lobby/news/news_control.h"
#include "lobby/profile/screens/change_profile_new_popup.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// Goes to the inventory first, so that opening the lobby is a real change of scene.
void Hub(SignedInWalk& walk) {
  SceneControl::OpenScene(SCENE_TYPE::Inventory);
  walk.reach(SCENE_TYPE::Inventory);
  // Read once the inventory is there, so that its own requests aren't counted for the hub.
  size_t before = walk.server.log().size();
  auto start = Time::now();
  SceneControl::OpenScene(SCENE_TYPE::Lobby);
  // The hub counts as there when its ready button shows up in the dump of the scene.
  walk.await("the hub", [&] { return !walk.game.dump("LobbyScene/btnReady").empty(); });
  auto log = walk.server.log();
  // Leaves out requests with a slash in their name: "getNewsData" counts, "texts/a" doesn't.
  auto isCommand = [](auto& request) { return request.what.find('/') == std::string::npos; };
  fmt::print("from another screen to the hub {:.2f} s, {} requests\n", Time::now() - start,
             std::ranges::count_if(std::span(log).subspan(before), isCommand));
}

void News500(SignedInWalk& walk) {
  walk.server.run([](standin::World& world) {
    world.on("Promotion", "getNewsData", [](standin::Player&, const standin::Arguments&, standin::Answer& answer) {
      Json::Array all;
      for (int i = 1; i <= 500; ++i) {
        News news;
        news.ObjectID = news.index = int16_t(i);
        news.targetLanguage = Language::enUS;
        // Alternates between 1 and 0, so each of the two places gets 250 of the 500 news.
        news.bannerLocate = int16_t(i % 2);
        news.uri = "zv://store";
        all.push_back(Json::parse(toText(news)));
      }
      answer.result = all;
    });
  });
  NewsControl::LastTime = DateNone;
  bool isThere = false;
  NewsControl::GetNewsData([&](int32_t) { isThere = true; });
  walk.await("the news", [&] { return isThere; });
  // Only the receivers' work within the call is timed. No frame is stepped, so drawing the new
  // pages isn't part of it.
  double rebuilt = Measure([] { BroadcastTunnel<std::string, NoArgs>::Notify(EventKeys::NewsUpdate); });
  fmt::print("pages of {} news anew         {:.3f} ms\n", NewsControl::DisplayList().size(), 1e3 * rebuilt);
}

// Opens a popup and runs half a second of frames, so that the caller gets it after its opening and
// measures only what it asks for itself.
template <class T>
Ref<T> Opened(SignedInWalk& walk, const std::string& popup, Shared<PopupParams> params) {
  auto opened = ViewControl::OpenPopup("Custom/" + popup, std::move(params));
  walk.game.run(0.5);
  return opened.as<T>();
}

void Pictures1000(SignedInWalk& walk) {
  auto params = std::make_shared<ChangeProfileNewPopup::Params>();
  params->profileItemCount = 1000;
  // False for 0, 10, 20 and so on, which is 100 of the 1,000 items.
  params->artistChangeCheck = [](int32_t index) { return index % 10 != 0; };
  // Both callbacks do nothing, so the number shows the popup's own work and not the loading of
  // pictures.
  params->createProfileItemCallback = params->createBGItemCallback = [](auto&&...) {};
  auto picker = Opened<ChangeProfileNewPopup>(walk, "Popup_Info_ChangeProfileNew", params);
  // The popup is already open, so this is the cost of building the choice once more.
  fmt::print("a choice of 1,000 pictures {:.2f} ms\n", 1e3 * Measure([&] { picker->Build(); }));
  picker->Close();
}

void Hits10000(SignedInWalk& walk) {
  auto search =
      Opened<InfoUserSearchPopup>(walk, "Popup_Info_UserSearch", std::make_shared<InfoUserSearchPopup::Params>());
  // 10,000 copies of one player, since the number of rows is what matters here.
  std::vector<UserSearchItemView::Params> players(10'000,
                                                  {.profilePath = nullptr, .nickname = "Mina", .onClickSlot = {}});
  // Times the refresh alone, without a frame after it.
  fmt::print("a list of 10,000 players   {:.3f} ms\n", 1e3 * Measure([&] { search->RefreshScroller(players); }));
  search->Close();
}

// All four parts share one game and one signed-in user, so each popup is closed before the next
// part, and the user at the very end.
Bench bench{"lobby", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              Hub(walk);
              News500(walk);
              Pictures1000(walk);
              Hits10000(walk);
              UserControl::Close();
            }};

}  // namespace
