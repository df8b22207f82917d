#include "app/overlays/loading_indicator.h"
#include "app/popups/popup.h"
#include "app/restart.h"
#include "app/texts/locale.h"
#include "data/storage.h"
#include "device/kits/stand_ins.h"
#include "device/push/deep_link_control.h"
#include "tests/app/started_game.h"

namespace {

struct Coupons : StartedGame {
  ~Coupons() { StandIns::Clear(); }
  Coupons() { signIn(); }
  void signIn() {
    becomePlayer();
    LoadingIndicator::Complete();  // of the first scene
    std::vector<Shared<LocalePopupData>> popups;
    std::vector<Shared<LocaleData>> texts;
    for (int32_t code : {2500, 2501, 2502}) {
      auto& text = texts.emplace_back(std::make_shared<LocaleData>());
      text->code32 = code;
      text->enUS = text->koKR = std::to_string(code);
      auto& popup = popups.emplace_back(std::make_shared<LocalePopupData>());
      popup->code32 = popup->title = code;
    }
    Storage<int32_t, LocaleData>::Open(texts, [](auto& text) { return text.code32; });
    Storage<int32_t, LocalePopupData>::Open(popups, [](auto& popup) { return popup.code32; });
    LocalePopupControl::Open();
    game.run(0.2);
  }
  // The popup that tells how it ended; closes it.
  std::string redeem() {
    bool isDone = false;
    DeepLinkControl::CheckQRCodeCoupon([&] { isDone = true; });
    if (isDone) return "none";
    game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); });
    auto title = Popup::Focused()->TitleString();
    game.step();
    game.tap("PopupRoot/btnX");
    game.run(0.2);
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(LoadingIndicator::IsActive());
    return title;
  }
};

}  // namespace

TEST_F(Coupons, fromALink) {
  EXPECT_EQ(redeem(), "none");
  struct Case {
    std::string link, popup;
  } cases[] = {
      {"https://x.test/go?qr_code_coupon=GOOD1&x=1",     "2500"},
      {"https://x.test/go?qr_code_coupon=GOOD1",         "2501"},
      {"https://x.test/go?qr_code_coupon=BAD",           "2502"},
      {"https://x.test/go?a=1",                          "none"},
      {"https://x.test/go",                              "none"},
      {"https://x.test/go?a=1&a=2&qr_code_coupon=GOOD2", "none"}, // can't be read
  };
  for (auto& c : cases) {
    StandIns::Set("link", c.link);
    game.step();
    EXPECT_EQ(redeem(), c.popup) << c.link;
    EXPECT_EQ(redeem(), "none") << c.link;  // one try each
  }
}

// A link that comes while another's coupon is being redeemed isn't lost, and who waits already goes on waiting.
TEST_F(Coupons, twoAtOnce) {
  StandIns::Set("link", "https://x.test/go?qr_code_coupon=GOOD1");
  LoadingIndicator::Active();
  DeepLinkControl::CheckQRCodeCoupon({});
  StandIns::Set("link", "https://x.test/go?qr_code_coupon=GOOD2");
  game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); });
  game.run(0.2);
  EXPECT_TRUE(LoadingIndicator::IsActive());
  game.tap("PopupRoot/btnX");
  LoadingIndicator::Complete();
  game.run(0.2);
  EXPECT_EQ(redeem(), "2500");
  EXPECT_EQ(redeem(), "none");
}

// The game starts over when the player gives up on the request that failed, and after some answers.
TEST_F(Coupons, oneWithoutAnAnswerOutlivesARestart) {
  struct Case {
    std::string fault, button, then;
  } cases[] = {
      {"refused",    "btnCancel", "2500"},
      {"code -2002", "btnOk",     "2500"}, // new content has come; the coupon wasn't looked at
      {"code -6005", "btnOk",     "none"}, // else the game would start over for ever
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.fault);
    StandIns::Set("link", "https://x.test/go?qr_code_coupon=GOOD1");
    game.step();
    server.fault("Account.checkQRCodeCouponUseAndProvide", c.fault, 1);
    DeepLinkControl::CheckQRCodeCoupon({});
    ASSERT_TRUE(game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); }));
    game.run(0.2);
    game.tap("PopupRoot/" + c.button);
    ASSERT_TRUE(game.runUntil([] { return Restart::IsRestarting(); }));
    ASSERT_TRUE(game.runUntil([] { return !Restart::IsRestarting() && IsSettled() && NetworkControl::IsDone(); }));
    signIn();
    EXPECT_EQ(redeem(), c.then);
    EXPECT_EQ(redeem(), "none");
  }
}

// The player leaves the game twice before the answer is here, and touches the link once more.
TEST_F(Coupons, oneIsSentOnce) {
  int ends = 0;
  for (int i = 0; i < 2; ++i) {
    StandIns::Set("link", "https://x.test/go?qr_code_coupon=GOOD1");
    DeepLinkControl::CheckQRCodeCoupon([&] { ++ends; });
  }
  EXPECT_EQ(ends, 1) << "there is nothing left to send";
  game.runUntil([] { return Popup::Focused() && Popup::Focused()->IsOpened(); });
  EXPECT_EQ(Popup::Focused()->TitleString(), "2500");
  EXPECT_EQ(Popup::OpenCount(), 1);
}
