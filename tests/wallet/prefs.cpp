/*
 * Checks the settings stored on the device for a player. Prefs puts the signed-in player's number
 * before the key, so "card_count" of player 1 is stored as "1_card_count", and the tests switch
 * players to show that these entries stay apart. Some checks read engine::preferences() directly
 * to pin the stored keys and forms, which must stay as they are for existing data to be found.
 */
#include "engine/store.h"
#include "net/time_control.h"
#include "tests/support/allocations.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"
#include "tests/wallet/signed_in.h"
#include "wallet/user_prefs.h"

using namespace UserControl;

namespace {

// The number is all that is set, since the stored keys depend on it.
Player player(int64_t objectID) {
  Player player;
  player.objectID = objectID;
  return player;
}

}  // namespace

TEST(Prefs, playersOfOneDeviceDontMeet) {
  SignedIn first(player(1));
  Prefs::SetInt("card_count", 3);
  Prefs::SetString("note", "mine");
  Prefs::SetFloat("volume", 0.5f);
  EXPECT_EQ(engine::preferences().getInt("1_card_count"), 3);

  SignedIn::signIn(player(2));
  EXPECT_FALSE(Prefs::HasKey("card_count"));
  EXPECT_EQ(Prefs::GetInt("card_count", 7), 7);
  Prefs::SetInt("card_count", 4);
  // Deletes under player 2's prefix only; the note of player 1 is still there below.
  Prefs::DeleteKey("note");

  SignedIn::signIn(player(1));
  EXPECT_EQ(Prefs::GetInt("card_count"), 3);
  EXPECT_EQ(Prefs::GetString("note"), "mine");
  EXPECT_EQ(Prefs::GetFloat("volume"), 0.5f);
  Prefs::DeleteKey("note");
  EXPECT_FALSE(Prefs::HasKey("note"));

  UserControl::Close();
  // With nobody signed in there is no prefix: the write is dropped, and the read gives the
  // default.
  Prefs::SetInt("card_count", 9);
  EXPECT_EQ(Prefs::GetInt("card_count", 7), 7);
  SignedIn::signIn(player(1));
  EXPECT_EQ(Prefs::GetInt("card_count"), 3);

  // Reading must not allocate, even when the key is too long for a string's built-in buffer.
  int64_t before = allocations();
  Prefs::GetInt("a key that is longer than what a text holds by itself");
  EXPECT_EQ(allocations() - before, 0);
}

// What earlier versions have stored is read on, and what can't be read counts as absent.
TEST(Prefs, storedForms) {
  SignedIn signedIn(player(1));
  SetLastTimeMembership("77", 638'000'000'000'000'000);
  SetProgressMyStoreCode(5);
  SetMyStoreRefreshTime(DateTime(2024, 2, 29, 23, 59, 58));
  SetIsCardBookGroupFavoriteServerSave(true);
  // The stored key is the prefix, a fixed name and, for the membership, its code 77 at the end.
  // Long numbers, dates and flags are stored as text.
  struct Case {
    const char* key;
    std::string stored;
  } cases[] = {
      {"1_aapjqltfqtkxmx77",          "638000000000000000" },
      {"1_skaksdmltkdwjarodtlstlrks", "2024-02-29 23:59:58"},
      {"1_IszkemqnrFList",            "True"               },
  };
  for (auto& c : cases) EXPECT_EQ(engine::preferences().getText(c.key), c.stored);
  EXPECT_EQ(engine::preferences().getInt("1_akdltmxhdjwlsgodwndzhem"), 5);
  EXPECT_EQ(GetLastTimeMembership("77"), 638'000'000'000'000'000);
  EXPECT_EQ(MyStoreRefreshTime(), DateTime(2024, 2, 29, 23, 59, 58));

  // Empty text, a word, a day that does not exist and a "T" between date and time all give
  // DateNone.
  for (auto text : {"", "soon", "2024-02-30 00:00:00", "2024-02-29T23:59:58"}) {
    Prefs::SetString("skaksdmltkdwjarodtlstlrks", text);
    EXPECT_EQ(MyStoreRefreshTime(), DateNone) << text;
  }
  Prefs::SetString("aapjqltfqtkxmx77", "never");
  EXPECT_EQ(GetLastTimeMembership("77"), 0);
  SignedIn::signIn(player(2));
  EXPECT_EQ(ProgressMyStoreCode(), -1);
  EXPECT_EQ(GetLastTimeMembership("77"), 0);
  EXPECT_FALSE(IsCardBookGroupFavoriteServerSave());
}

TEST(Prefs, favoriteGroups) {
  SignedIn signedIn(player(1));
  EXPECT_EQ(CardFavoriteGroupList(), std::nullopt);  // the server is to be asked
  // An empty list is a known answer and differs from nullopt, which means that nothing is stored.
  SetCardFavoriteGroupList({});
  EXPECT_EQ(CardFavoriteGroupList(), std::vector<int32_t>());
  SetCardFavoriteGroupList({12, 7});
  SetIsCardBookGroupFavoriteServerSave(true);
  SetCardFavoriteGroupList({12, 7});  // the same: nothing changes
  EXPECT_TRUE(IsCardBookGroupFavoriteServerSave());
  // Toggles a code: 30 is missing and is added at the end, 12 is present and is removed, so {12,
  // 7} becomes {7, 30}. A change also clears the mark that the server has the list.
  CardFavoriteGroupList_ChangeCode(30);
  EXPECT_FALSE(IsCardBookGroupFavoriteServerSave());
  CardFavoriteGroupList_ChangeCode(12);
  EXPECT_EQ(engine::preferences().getText("1_zkemqnrFList"), "7,30");

  SignedIn::signIn(player(1));
  EXPECT_EQ(CardFavoriteGroupList(), (std::vector{7, 30}));
  // One unreadable entry voids the whole list; the 7 is not kept by itself.
  Prefs::SetString("zkemqnrFList", "7,x");
  SignedIn::signIn(player(1));
  EXPECT_EQ(CardFavoriteGroupList(), std::nullopt);
}

TEST(Prefs, closedForToday) {
  SignedInGame game;
  const char* popup = "Close_AutoPopupStore";
  EXPECT_FALSE(SameDayCheck(popup));
  SaveDayCheck(popup);
  EXPECT_TRUE(SameDayCheck(popup));

  moveClock(game, std::chrono::days(1));
  EXPECT_FALSE(SameDayCheck(popup));
  // The default "absent" would show if the key were gone; the entry is still there, but emptied.
  EXPECT_EQ(Prefs::GetString(popup, "absent"), "");  // yesterday's day is forgotten
}
