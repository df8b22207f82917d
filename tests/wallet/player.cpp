#include "app/overlays/loading_indicator.h"
#include "net/time_control.h"
#include "net/version.h"
#include "tests/support/signed_in_game.h"
#include "tests/wallet/signed_in.h"
#include "wallet/player_info.h"
#include "wallet/rules/birthday.h"
#include "wallet/user_prefs.h"
#include "wallet/user_profile.h"
#include "wallet/user_wallet.h"

using namespace UserControl;

namespace {

// Sends, and gives the result.
int32_t ask(SignedInGame& game, const std::function<void(Answer)>& request) {
  // The callback writes into this local, so the game must run until a code is there before the
  // function returns. If none comes, the expectation fails and the result is 0.
  std::optional<int32_t> result;
  request([&](int32_t code) { result = code; });
  EXPECT_TRUE(game.runUntil([&] { return result.has_value(); }));
  return result.value_or(0);
}

// Counts the logged requests of one command, which lets a test show that something was not sent,
// or was sent just once.
auto requestsOf(SignedInGame& game, std::string_view command) {
  auto log = game.server.log();
  return std::ranges::count(log, command, &standin::Seen::what);
}

}  // namespace

TEST(Player, signsInAndOut) {
  SignedInGame game;
  EXPECT_EQ(game.wallet(),
            "diamonds 0+300, rhythm points 0+50000, coins 0+10, headphones 0+5, changers 0 3, room 200 0");
  // The client's own tally must agree with the server's, not only with the text above.
  EXPECT_EQ(game.wallet(), game.serverWallet());
  EXPECT_EQ(requestsOf(game, "Account.changeLanguage"), 0);  // the account was made in this language

  // Whoever comes next finds nothing of the first player.
  int64_t first = ObjectID(), firstLeader = UserControl::LeaderCard();
  SetLobbyLeftMenu(true);
  ask(game, &GetMyInfo);
  ask(game, [](auto done) { ChangeMyInfo(PlayerInfoCategory::StatusMsg, 0, "Hello", done); });
  EXPECT_EQ(StatusMessage(), "Hello");
  Prefs::SetInt("noticed", 3);
  Client::selectCardCode = 2;  // he has touched a ticket
  // Signs in as another player without closing first, so the change of player itself has to clear
  // what the first one left.
  game.signIn();
  EXPECT_NE(ObjectID(), first);
  EXPECT_EQ(StatusMessage(), "");
  EXPECT_NE(UserControl::LeaderCard(), firstLeader);
  EXPECT_FALSE(Prefs::HasKey("noticed"));
  EXPECT_EQ(Client::selectCardCode, -1);
  EXPECT_FALSE(IsLobbyLeftMenuOpen());

  // With nobody signed in the number is -1, a request is answered with -1000, and reading
  // MyLobbySlide throws.
  UserControl::Close();
  EXPECT_FALSE(IsOpened());
  EXPECT_EQ(ObjectID(), -1);
  EXPECT_EQ(ask(game, &GetMyInfo), -1000);
  EXPECT_THROW(MyLobbySlide(), InvalidOperation);
}

TEST(Player, serverLearnsTheLanguage) {
  SignedInGame game;
  LocaleControl::SetLanguageCode(::Language::koKR);
  // Opening with a copy of the same player, now that the device's language differs from the
  // account's, is what triggers the request.
  UserControl::Open(Player(*Me()));
  game.runUntil([&] { return requestsOf(game, "Account.changeLanguage") == 1; });
  // Runs on after the first request, so that a repeated one would show up in the count.
  game.run(0.5);
  EXPECT_EQ(requestsOf(game, "Account.changeLanguage"), 1);
  EXPECT_EQ(UserControl::Language(), ::Language::koKR);
}

TEST(Player, leaves) {
  SignedInGame game;
  // Taken beforehand, because ObjectID gives -1 once the account is closed.
  int64_t left = ObjectID();
  // A wrong token is refused and leaves the player signed in; only the login token ends the
  // session and removes the player from the server.
  EXPECT_EQ(ask(game, [](auto done) { Leave(false, "wrong", done); }), -3002);
  EXPECT_TRUE(IsOpened());
  EXPECT_EQ(ask(game, [](auto done) { Leave(false, LoginControl::LoginAccessToken(), done); }), 1000);
  EXPECT_FALSE(IsOpened());
  game.server.run([left](auto& world) { EXPECT_EQ(world.players.find(left), nullptr); });
}

TEST(Player, announcesAllOfIt) {
  SignedIn player;
  Announced events{EventKeys::RemainingTime, EventKeys::Headphone, EventKeys::QuarvCoin,
                   EventKeys::RhythmPoint,   EventKeys::Diamond,   EventKeys::Emblem,
                   EventKeys::League,        EventKeys::Nickname,  EventKeys::Profile};
  NotifyUserData();
  // The order is that of NotifyUserData and not of listening: the keys above are given in exactly
  // the reverse order.
  EXPECT_EQ(events.heard(),
            "account.user.profile account.user.nickname account.user.league account.user.emblem account.user.diamond "
            "account.user.rhythmpoint account.user.quarvcoin account.user.headphone account.user.remainingtime ");
}

TEST(Player, readsTheRecordAnew) {
  SignedInGame game;
  // Waits for the answer as ask does, but for a bool; an answer that never comes counts as false.
  auto update = [&] {
    std::optional<bool> isOk;
    UpdatePlayerInfo([&](bool yes) { isOk = yes; });
    game.runUntil([&] { return isOk.has_value(); });
    return isOk.value_or(false);
  };
  // Changes the record on the server only, so the client learns of the 70 diamonds through the
  // update.
  game.player([](auto& player, auto&) { player.user["diamond"] = 70; });
  EXPECT_TRUE(update());
  EXPECT_EQ(PaidDiamond(), 70);

  // An answer without the player's data must be reported as a failure and must not overwrite the
  // known values with zeros.
  game.server.on("Account", "getUserData", [](auto&, auto&, auto& answer) { answer.result = Json::Object{}; });
  EXPECT_FALSE(update());
  EXPECT_EQ(PaidDiamond(), 70);  // what was known stays
  UserControl::Close();
  EXPECT_FALSE(update());
}

TEST(Player, nicknameIsPaidOnce) {
  SignedInGame game;
  game.player([](auto& player, auto&) {
    player.user["nicknameChanger"] = 1;
    player.user["diamond"] = 20;
  });
  // Brings the edited record to the client before anything is spent. The inner lambda turns the
  // bool into the code that ask waits for.
  ask(game, [](auto done) { UpdatePlayerInfo([done](bool) { done(1000); }); });

  // The one nickname changer pays for this change, so the diamonds stay at 20 paid and 300 free.
  EXPECT_EQ(ask(game, [](auto done) { ChangeNickname("Ari", done); }), 1000);
  EXPECT_EQ(game.wallet(), game.serverWallet());
  EXPECT_EQ(NicknameChanger(), 0);

  // The answer is lost: the player tries again, in front of the loading sign.
  game.server.fault("Account.changeNickname", "lost");
  std::optional<int32_t> result;
  LoadingIndicator::Active();
  ChangeNickname("Bo", [&](int32_t code) {
    LoadingIndicator::Complete();
    result = code;
  });
  // Waits for the popup that offers another try; without its button the tap below would have no
  // target, hence ASSERT.
  ASSERT_TRUE(game.runUntil([&] { return game.dump("PopupRoot").find("btnOk") != std::string::npos; }, 60));
  game.run(1);
  game.tap("PopupRoot/btnOk");
  game.runUntil([&] { return result.has_value(); }, 30);
  EXPECT_EQ(result, 1000);
  EXPECT_EQ(Nickname(), "Bo");
  // The second change costs 50 diamonds and takes the paid ones first: 20 paid and 30 of the 300
  // free leave 0 and 270. Charging the repeated request again would leave 220.
  EXPECT_EQ(std::pair(PaidDiamond(), FreeDiamond()), std::pair(0, 270));
  EXPECT_EQ(game.wallet(), game.serverWallet());
}

TEST(Player, profile) {
  SignedInGame game;
  // A category uses either the number or the text, and the other is given as 0 or "". The value is
  // read back through its getter as a string, so that one table serves both kinds.
  struct Case {
    PlayerInfoCategory category;
    int64_t number;
    const char* text;
    std::function<std::string()> value;
    const char* expected;
  } cases[] = {
      {PlayerInfoCategory::InfoPopupTopColor,    0,   "ff0000", &InfoPopupTopColor,                                       "ff0000"},
      {PlayerInfoCategory::InfoPopupBottomColor, 0,   "00ff00", &InfoPopupBottomColor,                                    "00ff00"},
      {PlayerInfoCategory::LeaderCard,           777, "",       [] { return std::to_string(UserControl::LeaderCard()); }, "777"   },
      {PlayerInfoCategory::LeaderTheme,          5,   "",       [] { return std::to_string(LeaderTheme()); },             "5"     },
      {PlayerInfoCategory::LeaderBackground,     2,   "",       [] { return std::to_string(LeaderBackground()); },        "2"     },
      {PlayerInfoCategory::StatusMsg,            0,   "Hi",     &StatusMessage,                                           "Hi"    },
  };
  // Before the profile has come, the server's answer is passed on, and nothing is kept.
  Open(Player(*Me()));
  EXPECT_EQ(ask(game, [&](auto done) { ChangeMyInfo(PlayerInfoCategory::StatusMsg, 0, "early", done); }), 1000);
  EXPECT_EQ(StatusMessage(), "");
  // The server did keep "early", so fetching the profile brings it. The leader theme and
  // background, never set, read as -1.
  EXPECT_EQ(ask(game, &GetMyInfo), 1000);
  EXPECT_EQ(StatusMessage(), "early");
  EXPECT_EQ(std::pair(LeaderTheme(), LeaderBackground()), std::pair(-1, int16_t(-1)));
  for (auto& c : cases) {
    EXPECT_EQ(ask(game, [&](auto done) { ChangeMyInfo(c.category, c.number, c.text, done); }), 1000);
    EXPECT_EQ(c.value(), c.expected);
  }

  auto picture = *Storage<int32_t, ProfileData>::Values().begin();
  EXPECT_EQ(ask(game, [&](auto done) { ChangeProfileImage(*ProfileControl::Find(picture->code32), done); }), 1000);
  EXPECT_EQ(ProfileCode(), picture->code32);

  // The code -1 stands for no picture and is not taken into the owned ones.
  AddProfile({{.profileCode = 3}, {.profileCode = -1}});
  EXPECT_TRUE(IsOwnProfile(3));
  EXPECT_FALSE(IsOwnProfile(-1));
  // A failed request also empties the list of owned pictures, so 3 is no longer owned afterwards.
  game.server.fault("Account.getBuyProfileImage", "code -9000");
  EXPECT_EQ(ask(game, &GetBuyProfileImage), -9000);
  EXPECT_FALSE(IsOwnProfile(3));
}

// One card of each artist, in the order in which the artists come.
TEST(Player, themeCards) {
  SignedInGame game;
  auto cardOf = [](int32_t artist, bool isPrism) {
    for (auto card : Storage<int32_t, CardData>::Values())
      if (card->artist == artist && (card->type == CardDataType::PRISM) == isPrism) return card->code32;
    throw std::runtime_error("the demo has no such card");
  };
  // Picks the artist of the first prism card, with 0 meaning not found yet, and then a different
  // artist who has a card that is not prism.
  int32_t artist = 0, other = 0;
  for (auto card : Storage<int32_t, CardData>::Values())
    if (card->type == CardDataType::PRISM && !artist) artist = card->artist;
  for (auto card : Storage<int32_t, CardData>::Values())
    if (card->artist > 0 && card->artist != artist && card->type != CardDataType::PRISM) other = card->artist;

  auto kept = [](std::vector<CardInfo> cards) {
    std::string ids;
    for (auto& card : CheckThemeCardList(cards)) ids += std::to_string(card.cardObejctID) + " ";
    return ids;
  };
  int32_t plain = cardOf(artist, false), prism = cardOf(artist, true), others = cardOf(other, false);
  // Card 3 wins over card 1 by grade 4 against 3, although its level is lower. It still comes
  // before card 2, because its artist appeared first.
  EXPECT_EQ(kept({
                {1, plain,  3, 5},
                {2, others, 0, 1},
                {3, plain,  4, 1}
  }),
            "3 2 ");  // the better grade
  EXPECT_EQ(kept({
                {1, plain, 3, 5},
                {2, plain, 3, 6}
  }),
            "2 ");  // ... level
  // With grade and level equal, the prism card is kept over the plain one.
  EXPECT_EQ(kept({
                {1, plain, 3, 5},
                {2, prism, 3, 5}
  }),
            "2 ");
  // A code that no card has is left out, whatever its grade.
  EXPECT_EQ(kept({
                {1, 999'999'999, 4, 5}
  }),
            "");
}

// A birthday needs eight digits, a real date, a year from 1900 on, and no day after today. Age is
// the difference of the years: 2026 - 2013 = 13 is older than 12, even for 31 December, while 2026
// - 2014 = 12 is not.
TEST(Player, birthday) {
  const DateTime today(2026, 3, 10);
  struct Case {
    const char* typed;
    std::optional<bool> isOlderThan12;  // none: refused
  } cases[] = {
      {"20130101",   true        },
      {"20131231",   true        }, // by the year alone
      {"20140101",   false       },
      {"20260310",   false       },
      {"20260311",   std::nullopt},
      {"18991231",   std::nullopt},
      {"19000101",   true        },
      {"20010229",   std::nullopt},
      {"2001-01-01", std::nullopt},
      {"2001010",    std::nullopt},
      {"",           std::nullopt},
  };
  for (auto& c : cases) {
    auto birthday = ToBirthday(c.typed, today);
    // ASSERT, so that the check below runs only where both sides agree that there is a birthday.
    ASSERT_EQ(birthday.has_value(), c.isOlderThan12.has_value()) << c.typed;
    if (birthday) {
      EXPECT_EQ(IsOlderThan12(*birthday, today), c.isOlderThan12) << c.typed;
    }
  }

  SignedIn player;
  EXPECT_FALSE(CheckDateOfBirth("soon"));
  EXPECT_TRUE(CheckDateOfBirth("19900101"));
  EXPECT_TRUE(IsAgeLimit());
  UserControl::Close();
  EXPECT_TRUE(IsAgeLimit());  // of the device
}
