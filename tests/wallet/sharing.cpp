#include "net/time_control.h"
#include "tests/support/server_clock.h"
#include "tests/support/signed_in_game.h"
#include "wallet/sharing/quarv_share_control.h"
#include "wallet/sharing/rules/share_error.h"
#include "wallet/sharing/share_hashtag_control.h"

TEST(Sharing, codesInTexts) {
  struct Case {
    int32_t code;
    const char* message;
    int32_t expected;
  } cases[] = {
      {-1,    "Domain=Photos Code=3311 (null)", 3311 },
      {-1,    "Code=-3310",                     -3310},
      {-1,    "Code=3311x",                     -1   },
      {-1,    "Code=none Code=1 Code=2",        1    },
      {-1,    "Code= 3311",                     -1   },
      {-1,    "",                               -1   },
      {-3310, "Code=3311",                      -3310}, // it has one already
  };
  for (auto& c : cases) {
    ShareResult result{
        ShareResult::Error{c.code, c.message}
    };
    CheckResult(result);
    EXPECT_EQ(result.error->code, c.expected) << c.message;
    EXPECT_EQ(result.error->message, c.message);
  }
  ShareResult shared;
  CheckResult(shared);
  EXPECT_FALSE(shared.error);
}

TEST(Sharing, campaignOfTheMoment) {
  SignedInGame game;
  constexpr int64_t hour = 3'600'000;
  auto campaign = [start = TimeControl::CurrentTimeMs()](int16_t code, std::optional<int64_t> from,
                                                         std::optional<int64_t> to, std::string link) {
    auto made = std::make_shared<ShareHashtagData>();
    made->code = code;
    made->MarketLink = std::move(link);
    if (from) made->timeStartAt = start + *from * hour;
    if (to) made->timeEndAt = start + *to * hour;
    return made;
  };
  auto opensWith = [](std::vector<Shared<ShareHashtagData>> campaigns) {
    Storage<int16_t, ShareHashtagData>::Open(campaigns, [](auto& each) { return each.code; });
    ShareHashtagControl::Open();
  };
  auto linkAfter = [&, passed = int64_t(0)](int64_t hours) mutable {
    moveClock(game, std::chrono::hours(hours - std::exchange(passed, hours)));
    auto link = ShareHashtagControl::FindCurrentMarketLink();
    return link.substr(std::min(link.find("://"), link.size()));
  };
  opensWith({
      campaign(1, -1, 2, "://short"), campaign(2, -2, 4, "://long"),
      campaign(3, 1, {}, "://later"),  // it hasn't begun, and has no end
  });
  EXPECT_EQ(linkAfter(0), "://short");  // began last
  EXPECT_EQ(linkAfter(3), "://long");
  EXPECT_EQ(linkAfter(5), "");
  EXPECT_EQ(ShareHashtagControl::FindCurrentHashtag(), "");

  opensWith({campaign(1, {}, {}, "://always"), campaign(2, {}, {}, "://too")});
  EXPECT_EQ(linkAfter(5), "://too");  // of equal ones the later
}

TEST(Sharing, answersAndPictures) {
  Headless game;
  auto picture = Texture::create(2, 2);
  std::string answers;
  auto note = [&](const char* name) { return [&answers, name](const ShareResult&) { answers += name; }; };
  auto shareAll = [&] {
    QuarvShareControl::SystemSharingDialog(picture, note("sheet "));
    QuarvShareControl::ShareToInstagram(picture, note("instagram "));
    QuarvShareControl::ShareToTwitter(picture, "#tag", note("twitter "));
    QuarvShareControl::SaveImage(picture, "result", note("saved "));
    QuarvShareControl::ShareToFacebook(picture, {});
  };
  shareAll();
  game.step();
  EXPECT_EQ(answers, "sheet instagram twitter saved ");
  EXPECT_EQ(picture.use_count(), 1);  // nobody keeps it

  // The screen closes with the loading sign up, which waits for the gallery.
  answers.clear();
  shareAll();
  QuarvShareControl::Clear();
  EXPECT_EQ(picture.use_count(), 1);
  game.step();
  EXPECT_EQ(answers, "twitter saved ");
}
