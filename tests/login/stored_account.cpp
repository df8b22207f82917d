// What the device keeps of the account, and what others read of it.
#include <fstream>

#include "device/audio/bgm_player.h"
#include "engine/store.h"
#include "login/login_control.h"
#include "tests/support/started_game.h"
#include "wallet/player_choices.h"
#include "wallet/user_control.h"

using namespace LoginControl;
using engine::preferences, engine::secrets;
using enum AuthProvider;
using enum SNSPlatformType;

namespace {

// Lists the names of the predicates that hold, in a fixed order and each followed by a space. One
// comparison thus also shows that no other predicate holds.
std::string Predicates() {
  std::string all;
  for (auto [name, is] : {
           std::pair("guest", &IsGuest),
           {"google",    &IsGoogle        },
           {"facebook",  &IsFacebook      },
           {"apple",     &IsAppleAccount  },
           {"quarv",     &IsQuarvAccount  },
           {"member",    &IsMembership    },
           {"account",   &IsAccountExists },
           {"available", &IsLoginAvailable}
  })
    if (is()) all += fmt::format("{} ", name);
  return all;
}

}  // namespace

TEST(StoredAccount, rawValues) {
  struct Case {
    // An empty value leaves the key unwritten, which is not the same as 0: without a platform the
    // player is a guest, with platform 0 a Google user.
    std::optional<int32_t> provider, platform;
    const char* expected;
    // Asking the predicates also repairs the stored value: 5 and -7 become 0, and so does 3, which
    // is read as Google. This is why it is checked after them.
    int32_t providerAfterwards;
  } cases[] = {
      {{}, {}, "guest ",    0}, // a fresh device
      {0,  0,  "google ",   0},
      {0,  1,  "facebook ", 0},
      {0,  2,  "apple ",    0},
      {0,  3,  "quarv ",    0},
      {1,  -1, "member ",   1},
      {2,  -1, "guest ",    0},
      {5,  {}, "guest ",    0},
      {3,  -1, "google ",   0}, // as older versions wrote it
      {-7, -1, "guest ",    0},
  };
  for (auto& c : cases) {
    Headless game;
    if (c.provider) preferences().setInt("adkjsad", *c.provider);
    if (c.platform) preferences().setInt("dptmdpsdptm", *c.platform);
    EXPECT_EQ(Predicates(), c.expected);
    EXPECT_EQ(preferences().getInt("adkjsad"), c.providerAfterwards);
  }
}

// The only writer: what it stores, and what it says of a change.
TEST(StoredAccount, setup) {
  struct Case {
    SNSPlatformType before;
    AuthProvider provider;
    SNSPlatformType platform;
    const char* account;
    // If false, the platform changes but the old code and secret stay, as in the last row. A
    // platform also outranks the provider: MEMBERSHIP with GOOGLE reads as google, not as member.
    bool isUpdateData;
    const char *predicates, *change;
  } cases[] = {
      {NONE,          GUEST,      GOOGLE,        "ari", true,  "google account ",   "guest_google"         },
      {NONE,          MEMBERSHIP, GOOGLE,        "ari", true,  "google account ",   "guest_google"         },
      {NONE,          MEMBERSHIP, NONE,          "ari", true,  "member account ",   "guest_guest"          },
      {GOOGLE,        GUEST,      FACEBOOK,      "ari", true,  "facebook account ", "google_facebook"      },
      {FACEBOOK,      GUEST,      QUARV_ACCOUNT, "ari", true,  "quarv account ",    "facebook_quarvAccount"},
      {QUARV_ACCOUNT, GUEST,      NONE,          "",    true,  "guest ",            ""                     }, // signed out
      {NONE,          GUEST,      APPLE,         "",    false, "apple account ",    "guest_apple"          }, // keeps both
  };
  for (auto& c : cases) {
    Headless game;
    SetupAccount(GUEST, c.before, "old", "old secret");
    // Set beforehand to show that a recorded change clears it. Both variables are global and would
    // otherwise carry over from the previous case.
    isChangeLogin = true;
    strChangeLogin = "";
    SetupAccount(c.provider, c.platform, c.account, "secret", c.isUpdateData);
    EXPECT_EQ(Predicates(), c.predicates);
    EXPECT_EQ(strChangeLogin, c.change);
    // Reads the flag and resets it in one go. It is still true only where no change was recorded,
    // which is the row with the empty text.
    EXPECT_EQ(std::exchange(isChangeLogin, false), *c.change == 0);  // a sign-out is no change
    EXPECT_EQ(AccountCode() + ":" + LoginAccessToken(),
              c.isUpdateData ? fmt::format("{}:secret", c.account) : "old:old secret");
  }
  strChangeLogin = "";
}

// A guest's secret exists here alone. What a step of the sign-in stores is on the disk when it returns.
TEST(StoredAccount, savedAtOnceAndOutOfSight) {
  // Nothing here calls save: the setters alone must have written the files by the time they are
  // read.
  Headless game;
  SetupAccount(GUEST, NONE, "guest-1", "open sesame");
  SetAuthObjectId(42);
  ConnectingGoogleStep.Set(ConnectingLogin);
  auto textOf = [](const char* name) {
    std::ifstream in(Paths::persistent() / name, std::ios::binary);
    return std::string(std::istreambuf_iterator(in), {});
  };
  // The preferences file holds key and value separated by a tab; the step set above appears there
  // as 2.
  EXPECT_NE(textOf("preferences").find("gsdkln23r8yu9\t42"), std::string::npos);
  EXPECT_NE(textOf("preferences").find("rnfmrfrhdmsl\t2"), std::string::npos);
  // Shows that the secrets were written at all; an empty file would pass the search below.
  EXPECT_GT(textOf("secrets").size(), 20);
  for (auto file : {"preferences", "secrets"})
    for (auto secret : {"guest-1", "open sesame"}) EXPECT_EQ(textOf(file).find(secret), std::string::npos);
}

TEST(StoredAccount, marksOfFavourites) {
  GameWithServer game;
  SetMusicFavoriteList({
      {5, true}
  });  // lost: nobody is signed in
  Player player;
  player.objectID = 7;
  UserControl::Open(player);
  EXPECT_EQ(MusicFavoriteList(), Favorites());
  // Stored as one flat text of ids and flags under a key that begins with the player's id: 5 and
  // true, 9 and false become "5,1,9,0".
  SetMusicFavoriteList({
      {5, true },
      {9, false}
  });
  EXPECT_EQ(preferences().getText("7_faewaacaberryzef"), "5,1,9,0");
  EXPECT_EQ(GroupFavoriteList(), Favorites());

  // The text is read in pairs, and a bad pair is dropped without shifting the rest:
  // "4,1,,0,5,y,6,1" loses the empty id and the flag y but keeps 4 and 6. An id without a flag is
  // dropped, a number other than 1 means false, and of two entries for the same id the later one
  // counts.
  struct Case {
    const char* stored;
    Favorites read;
  } cases[] = {
      {"",               {}                    },
      {"3,1,7",          {{3, true}}           },
      {"3,2",            {{3, false}}          },
      {"x,1,4,1",        {{4, true}}           },
      {"4,1,,0,5,y,6,1", {{4, true}, {6, true}}},
      {"4,1,4,0",        {{4, false}}          },
  };
  for (auto& c : cases) {
    preferences().setText("7_aeeaacaberryzxez", c.stored);
    EXPECT_EQ(GroupFavoriteList(), c.read) << c.stored;
  }
  // The signed-in player is static, so the next test would otherwise find player 7.
  UserControl::Close();
}

TEST(StoredAccount, soundSwitches) {
  GameWithServer game;
  EXPECT_TRUE(BgmPlayer::IsBgmSound && BgmPlayer::IsEffectSound);
  SetIsPlayBgmSound(false);
  SetBgmSound();
  // Written past the setters: a 2 must be read as off, not as on.
  preferences().setInt("zswwlkmjvhdf", 2);
  Open();  // as with each connection
  EXPECT_FALSE(BgmPlayer::IsBgmSound || BgmPlayer::IsEffectSound);
  // The switches are static and outlast the game object, so they are turned on again for the tests
  // that follow.
  BgmPlayer::IsBgmSound = BgmPlayer::IsEffectSound = true;
}
