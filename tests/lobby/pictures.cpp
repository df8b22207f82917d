#include "carddata/rules/profile_places.h"
#include "cards/change_group_assist.h"
#include "lobby/profile/change_profile_assist.h"
#include "lobby/profile/change_profile_new_assist.h"
#include "lobby/profile/profile_purchase_assist.h"
#include "tests/lobby/card_game.h"
#include "wallet/user_profile.h"

namespace {

constexpr int32_t free1 = 1001, inDiamonds = 2001, inPoints = 3001, over = 4001;  // pictures of the first artist
constexpr int32_t group = 1;

struct Told {  // what the opener of a choice hears
  int times = 0;
  bool first = false;
  int32_t second = 0;
  auto listener() {
    return [this](bool a, int32_t b) { ++times, first = a, second = b; };
  }
};

}  // namespace

TEST(Pictures, standBelowTheirArtists) {
  std::string artists = "AAAB";
  auto continues = [&](int i) { return artists[size_t(i)] == artists[size_t(i - 1)]; };
  EXPECT_EQ(PlaceProfiles(4, continues, 2), (std::vector<ProfilePlace>{
                                                {0, 0, 0, true },
                                                {1, 0, 0, false},
                                                {0, 1, 0, false},
                                                {0, 1, 1, true }
  }));
  EXPECT_EQ(PlaceProfiles(4, continues, 0)[2].column, 2) << "one row for each artist";
  EXPECT_TRUE(PlaceProfiles(0, continues, 2).empty());
}

TEST(Pictures, areBoughtOnce) {
  CardGame game;
  struct Case {
    int32_t code;
    int balance;  // above the price
    const char* fault;
    const char* notice;  // that the player reads
    bool isBought;
  } cases[] = {
      {inDiamonds, -1, "",           "Popup_Notice_2Btn/btnCancel", false},
      {inPoints,   -1, "",           "Popup_Notice_2Btn/btnCancel", false},
      {over,       5,  "",           "Popup_Notice_1Btn/btnOk",     false}, // the server says so
      {inDiamonds, 5,  "code -6001", "Popup_Notice_2Btn/btnCancel", false},
      {inDiamonds, 5,  "code -7002", "Popup_Notice_1Btn/btnOk",     false},
      {inDiamonds, 0,  "",           "Popup_Notice_1Btn/btnOk",     true },
      {inPoints,   7,  "lost",       "Popup_Notice_1Btn/btnOk",     true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {} {}", c.code, c.balance, c.fault));
    auto profile = ProfileControl::Find(c.code);
    bool isInPoints = profile->PaymentType() == 3;
    game.setMoney(isInPoints ? 0 : profile->Price() + c.balance, isInPoints ? profile->Price() + c.balance : 0);
    if (*c.fault) game.server.fault("Account.buyProfileImage", c.fault);
    int asked = game.countOf("Account.buyProfileImage");
    std::optional<std::pair<bool, bool>> told;
    ProfilePurchaseAssist::Open(c.code, [&](bool success, bool exit) { told = {success, exit}; });
    game.tapOn("Popup_Profile_Purchase/btnOk");
    if (std::string_view(c.fault) == "lost") game.tapOn("Popup_Exception_2Btn/btnOk");  // asks again
    if (c.isBought) game.tapOn("Popup_Profile_Purchase_Complete/btnX");
    game.tapOn(c.notice);
    ASSERT_TRUE(game.runUntil([&] { return told.has_value(); }));
    EXPECT_EQ(*told, std::pair(c.isBought, c.isBought)) << "X leaves the pictures, too";
    EXPECT_EQ(UserControl::IsOwnProfile(c.code), c.isBought);
    if (c.balance < 0) {
      EXPECT_EQ(game.countOf("Account.buyProfileImage"), asked);
    }
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
}

// A group with more pictures than fit: a finger brings up the last.
TEST(Pictures, allAreInReach) {
  CardGame game;
  Told told;
  ChangeProfileNewAssist::Open(10, true, told.listener());
  game.await("Popup_Info_ChangeProfileNew/itemBase/0");
  auto items = Popup::Focused()->object()->find("popupBase/contentsBase/profiles/list/viewport/content/itemBase");
  auto last = "Popup_Info_ChangeProfileNew/itemBase/" + items->children().back()->name;
  EXPECT_EQ(game.dump(last), "");
  Vec2 middle{Screen::width() / 2.0, Screen::height() / 2.0};
  for (int i = 0; i < 10; ++i) game.drag(middle - Vec2{0, 100}, middle + Vec2{0, 100});
  game.run(2);
  EXPECT_NE(game.dump(last), "");
}

TEST(Pictures, theChosenOneIsTaken) {
  CardGame game;
  game.setMoney(100, 0);
  UserControl::SetProfileCode(free1);
  const std::string picker = "Popup_Info_ChangeProfileNew/";

  Told told;
  ChangeProfileNewAssist::Open(group, true, told.listener());
  game.await(picker + "itemBase/0");
  EXPECT_EQ(game.dump(picker + "itemBase/0/locking"), "");
  EXPECT_NE(game.dump(picker + "itemBase/1/locking"), "");
  game.tapOn(picker + "btnX");
  ASSERT_TRUE(game.runUntil([&] { return told.times == 1; }));
  EXPECT_EQ(told.second, -1);
  EXPECT_EQ(game.countOf("Account.changeProfileImage"), 0);

  // One of an event can only be looked at. The offer that is over isn't even shown.
  ChangeProfileNewAssist::Open(group, true, told.listener());
  game.tapOn(picker + "itemBase/3");
  game.await("Popup_Profile_Purchase_None/btnOk");
  EXPECT_NE(game.dump("Popup_Profile_Purchase_None").find("season pass"), std::string::npos);
  game.tapOn("Popup_Profile_Purchase_None/btnOk");

  // Bought, then taken by leaving.
  game.tapOn(picker + "itemBase/1");
  game.tapOn("Popup_Profile_Purchase/btnOk");
  game.tapOn("Popup_Profile_Purchase_Complete/btnOk");
  game.tapOn("Popup_Notice_1Btn/btnOk");
  game.await(picker + "itemBase/1");
  EXPECT_EQ(game.dump(picker + "itemBase/1/locking"), "");
  game.tapOn(picker + "btnX");
  ASSERT_TRUE(game.runUntil([&] { return told.times == 2; }));
  EXPECT_EQ(std::pair(told.first, told.second), std::pair(true, group));
  EXPECT_EQ(UserControl::ProfileCode(), inDiamonds);

  // A free one, after a question.
  ChangeProfileNewAssist::Open(group, true, told.listener());
  game.tapOn(picker + "itemBase/0");
  game.tapOn("Popup_Profile_Equipment/btnX");
  game.tapOn(picker + "itemBase/0");
  game.tapOn("Popup_Profile_Equipment/btnOk");
  ASSERT_TRUE(game.runUntil([&] { return told.times == 3; }));
  EXPECT_EQ(UserControl::ProfileCode(), free1);
}

TEST(Pictures, theWayOutIsThereInEachGroup) {
  CardGame game;
  UserControl::SetProfileCode(-1);  // not among those shown
  Told told;
  ChangeProfileNewAssist::Open(group, true, told.listener());
  game.tapOn("Popup_Info_ChangeProfileNew/btnX");
  EXPECT_TRUE(game.runUntil([&] { return told.times == 1; }));
}

TEST(Pictures, newPlayersChooseABackgroundToo) {
  CardGame game;
  TutorialControl::SetStep(TutorialStep::AUTOSYNC_PLAY);
  Told told;
  ChangeGroupAssist::Open(false, told.listener());
  game.await("Popup_ChangeGroup/itemBase/2");
  game.back();  // there is no way out
  game.tapOn("Popup_ChangeGroup/itemBase/2");
  game.tapOn("Popup_Info_ChangeProfileNew/itemBase/1");  // locked: it can't be bought yet
  game.tapOn("Popup_Notice_1Btn/btnOk");
  game.tapOn("Popup_Info_ChangeProfileNew/itemBase/0");
  game.tapOn("Popup_Info_ChangeProfileNew/bgItemBase/0");
  game.tapOn("Popup_Profile_Equipment/btnX");  // another one
  game.tapOn("Popup_Info_ChangeProfileNew/bgItemBase/1");
  game.tapOn("Popup_Profile_Equipment/btnOk");
  ASSERT_TRUE(game.runUntil([&] { return told.times == 1; }));
  EXPECT_TRUE(told.first);
  EXPECT_EQ(told.second, UserControl::ProfileCode());
  EXPECT_EQ(UserControl::MyLobbySlide(), std::vector<int32_t>{2});
}

TEST(Pictures, ofArtists) {
  CardGame game;
  Told told;
  ChangeProfileAssist::Open(2, true, told.listener());
  const std::string popup = "Popup_Info_ChangeProfile/";
  game.await(popup + "itemBase/0");
  game.tap(popup + "itemBase/4");
  game.run(0.2);
  game.tap(popup + "restore");
  game.run(0.2);
  EXPECT_NE(game.dump(popup + "restore/Select"), "") << "the present one is chosen again";
  game.tap(popup + "itemBase/4");
  game.run(0.2);
  EXPECT_EQ(game.dump(popup + "restore/Select"), "");
  Popup::Focused()->OnOk();
  ASSERT_TRUE(game.runUntil([&] { return told.times == 1; }));
  EXPECT_EQ(std::pair(told.first, told.second), std::pair(true, 5));

  game.server.fault("Account.changeProfileImage", "code -7002");
  ChangeProfileAssist::Open(5, true, told.listener());
  game.tapOn(popup + "itemBase/0");
  Popup::Focused()->OnOk();
  ASSERT_TRUE(game.runUntil([&] { return told.times == 2; }));
  EXPECT_EQ(std::pair(told.first, told.second), std::pair(false, 5));
}
