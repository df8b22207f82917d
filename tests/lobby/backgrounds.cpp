#include "lobby/backgrounds/my_lobby_control.h"
#include "tests/support/signed_in_game.h"
#include "wallet/user_profile.h"

namespace {

using Codes = std::vector<int32_t>;

struct LobbyGame : SignedInGame {
  template <class Call>
  int32_t ask(Call call) {
    std::optional<int32_t> result;
    call([&](int32_t code) { result = code; });
    runUntil([&] { return result.has_value(); });
    return result.value_or(0);
  }
  LobbyGame() {
    MyLobbyControl::Open();
    EXPECT_EQ(ask(&MyLobbyControl::getMyLobbyBgList), 1000);
  }
  ~LobbyGame() { MyLobbyControl::Close(); }

  void show(Codes codes) {  // what the player chose, here and at the server
    UserControl::MyLobbySlide() = codes;
    player([&](auto& each, auto&) { each.user["equipedLobbyBgList"] = Json::Array(codes.begin(), codes.end()); });
    MyLobbyControl::UpdateMyEquipBG = true;
  }
  void load() {
    bool isDone = false;
    CoroutineTaskManager::AddTask(MyLobbyControl::RefreshMyBG([&] { isDone = true; }));
    ASSERT_TRUE(runUntil([&] { return isDone; }));
    run(0.3);  // the server hears of what has changed
  }
  Codes atServer() {
    Codes codes;
    player([&](auto& each, auto&) { codes = fromJson<Codes>(each.user["equipedLobbyBgList"]); });
    return codes;
  }
};

}  // namespace

TEST(LobbySlides, whatMayNoLongerBeShownGoes) {
  LobbyGame game;
  EXPECT_EQ(UserControl::MyLobbySlide(), (Codes{1, 2})) << "of a new player";
  LobbyBgDataControl::Find(3)->model->groupID = 9999;
  struct Case {
    Codes before, after;
  } cases[] = {
      {{3, 2, 777}, {2}   }, // 777: there is no such background
      {{3},         {1}   }, // nothing left: the first usual one
      {{2, 1},      {2, 1}},
  };
  for (auto& c : cases) {
    game.show(c.before);
    game.load();
    EXPECT_EQ(UserControl::MyLobbySlide(), c.after);
    EXPECT_EQ(game.atServer(), c.after);
    EXPECT_EQ(MyLobbyControl::MyEquipBGList().size(), c.after.size());
  }
  auto pictures = MyLobbyControl::MyEquipBGList();
  game.load();
  EXPECT_EQ(MyLobbyControl::MyEquipBGList(), pictures) << "nothing has changed";
}

TEST(LobbySlides, aPictureThatDoesNotComeIsLeftOut) {
  LobbyGame game;
  game.server.fault("/content/lobby/1.jpg", "http 404", 9);
  game.show({1, 2});
  game.load();
  EXPECT_EQ(MyLobbyControl::MyEquipBGList().size(), 1u);
  EXPECT_EQ(UserControl::MyLobbySlide(), (Codes{1, 2})) << "it stays chosen";
}

TEST(MyLobby, whatTheServerRefuses) {
  LobbyGame game;
  auto change = [&](int32_t code, bool equip) {
    return game.ask([&](auto done) { MyLobbyControl::changeLobbyBgList(done, code, equip); });
  };
  EXPECT_EQ(change(999, true), -5109);
  EXPECT_EQ(change(4, true), -5107);
  game.player([](auto& each, auto&) {
    for (int code = 3; code <= 7; code++)
      each.list("lobby", "backgrounds")
          .push_back(Json::Object{
              {"bgCode", code}
      });
  });
  for (int code = 3; code <= 5; code++) EXPECT_EQ(change(code, true), 1000);
  EXPECT_EQ(change(6, true), -5111);
  EXPECT_EQ(change(1, false), 1000);
  EXPECT_EQ(change(6, true), 1000);
  EXPECT_EQ(game.atServer(), (Codes{2, 3, 4, 5, 6}));
  EXPECT_EQ(game.ask([](auto done) { MyLobbyControl::changeMyLobbyBg(done, 7); }), 1000);
  EXPECT_EQ(game.atServer(), (Codes{7}));
}

TEST(OfferFilter, keepsWhatIsNotChosen) {
  using F = OfferFilter;
  F filter;
  filter.groupCode = 5;
  filter.Choose(F::Tap::EVENT, F::Have::HAVE, F::Group::GROUP);
  filter.Choose(F::Tap::NONE, F::Have::NONE, F::Group::NONE);
  EXPECT_TRUE(filter.Passes(1));
  EXPECT_FALSE(filter.Passes(0));
  EXPECT_TRUE(filter.Passes(true, 5));
  EXPECT_FALSE(filter.Passes(true, 6));
  EXPECT_FALSE(filter.Passes(false, 5));
  filter.Choose(F::Have::NOTHAVE, F::Group::ALL);  // by a menu of the store
  EXPECT_FALSE(filter.Passes(0)) << "the kind of sale is still the one chosen before";
  EXPECT_TRUE(filter.Passes(false, 6));
  filter.Choose(F::Tap::ALL, F::Have::ALL, F::Group::GROUP);
  filter.groupCode = -1;
  EXPECT_FALSE(filter.Passes(true, -1)) << "no group was chosen";
}
