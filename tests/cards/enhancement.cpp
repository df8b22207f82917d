/*
 * Plays the card enhancement popup against the test server, from IntensifyAssist::Open to the
 * RESULT its caller gets. A test may first fix() the next outcomes, then open() the popup, tap the
 * try button, read the steps() and ask for the answer(); told keeps each result the callback got,
 * so a second call shows. Cards and wallet are compared with the server's own. The last test needs
 * no popup and checks only how the levels between two cards are made up.
 */
#include "app/overlays/loading_indicator.h"
#include "app/restart.h"
#include "app/texts/locale.h"
#include "cards/intensify_assist.h"
#include "cards/rules/enhancement_steps.h"
#include "cards/screens/card_intensify_popup.h"
#include "tests/cards/player_with_cards.h"
#include "tests/support/downloading_game.h"

namespace {

using RESULT = IntensifyAssist::RESULT;

struct Enhancing : PlayerWithCards {
  std::vector<RESULT> told;

  // The next tries end like this.
  void fix(std::initializer_list<int> results) {
    // In the cases below, 0 lets a try succeed and 1 lets it fail; they are used up in the order
    // given.
    player([&](auto& player, auto&) {
      for (int result : results) player.list("cards", "nextResults").push_back(result);
    });
  }
  void open(const Shared<CardItem>& card, std::initializer_list<int32_t> materials, double chance = 1,
            double price = 1) {
    // Open is called with the indicator already on and has to end it, which the wait below checks
    // as well. An ASSERT leaves only this method, so callers that can't go on without the popup
    // wrap the call in ASSERT_NO_FATAL_FAILURE.
    LoadingIndicator::Active();
    IntensifyAssist::Open({.selectedCardItem = card,
                           .materialCardItemList = cards(materials),
                           .probabilityRate = chance,
                           .priceRate = price},
                          [this](RESULT result) { told.push_back(result); });
    ASSERT_TRUE(runUntil([] { return popup() && !LoadingIndicator::IsActive(); }));
    run(0.4);
  }
  // Null when nothing or another popup has the focus, so name() may be called only while this one
  // is open.
  static Ref<CardIntensifyPopup> popup() { return Popup::Focused().as<CardIntensifyPopup>(); }
  static std::string name() { return popup()->object()->name + "/"; }
  int requests() {
    return int(std::ranges::count_if(server.log(), [](auto& seen) {
      return seen.what == "CardInventory.intensify" || seen.what == "CardInventory.upgrade";
    }));
  }

  // What the player reads step by step, with the button that leads on.
  std::string steps() {
    // A closed popup counts as at rest too; otherwise the wait after the last step would run out
    // and read as stuck.
    auto isAtRest = [] {
      return !popup() || (popup()->btnOk.gameObject->activeInHierarchy() && !popup()->anim->animation->isPlaying());
    };
    std::string text;
    for (int i = 0; i < 10 && popup(); ++i) {
      if (!runUntil(isAtRest)) return text + "stuck";
      if (!popup()) break;
      bool isSuccess = popup()->header->sprite == popup()->headerSprites->GetSprite(CardIntensifyPopup::SPRITE_SUCCEED);
      text += fmt::format("{}, {}; ", isSuccess ? "success" : "failed", popup()->btnOk.Text());
      lastScore = popup()->Stat()->score->text;
      tap(name() + "btnOk");
      run(0.2);
    }
    return text;
  }
  std::string lastScore;

  RESULT answer() {  // reads what the card book tells meanwhile
    waitFor([&] { return !told.empty(); });
    EXPECT_EQ(told.size(), 1u);
    return told.empty() ? RESULT(-1) : told.front();
  }
};

}  // namespace

// With results 0, 1, 0 the card goes from C2 to C3, stays there and then reaches C4, and only the
// last step offers OK. The A4 card has two materials but is at its highest level after the first,
// so the second one gets no step. S5 moves on to R1, the next grade.
TEST(Enhancement, eachMaterialIsAStep) {
  struct Case {
    int32_t card;
    std::initializer_list<int32_t> materials;
    std::initializer_list<int> results;
    std::string steps, levels;
    RESULT told;
    int32_t betterChance = 1, betterPrice = 1;
  } cases[] = {
      {809021,
       {806011, 805014, 805013},
       {0, 1, 0},
       "success, Next; failed, Next; success, OK; ", "C2 C4",
       RESULT::Refresh},
      {808018, {806011, 805014}, {0}, "success, OK; ", "A4 A5", RESULT::MaxLevel},
      {804009, {804008}, {}, "success, OK; ", "S5 R1", RESULT::Refresh},
      {809021, {806011}, {1}, "failed, OK; ", "C2 C2", RESULT::Refresh, 200, 30},
  };
  auto levelOf = [](const CardItem& card) { return fmt::format("{}{}", "CBASR"[size_t(card.Grade())], card.Level()); };
  for (auto& c : cases) {
    SCOPED_TRACE(c.levels);
    Enhancing game;
    game.server.run([&](auto& world) {
      world.settings.betterChance = c.betterChance;
      world.settings.betterPrice = c.betterPrice;
    });
    game.fix(c.results);
    auto card = game.card(c.card);
    auto before = levelOf(*card);
    ASSERT_NO_FATAL_FAILURE(game.open(card, c.materials, c.betterChance, c.betterPrice));
    game.tap(game.name() + "btnTry");
    EXPECT_EQ(game.steps(), c.steps);
    EXPECT_EQ(game.lastScore, std::to_string(card->Score()));
    EXPECT_EQ(game.answer(), c.told);
    EXPECT_EQ(before + " " + levelOf(*card), c.levels);
    EXPECT_EQ(game.inventory(), game.serverInventory());
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
}

TEST(Enhancement, whatIsTriedCantBeLeft) {
  Enhancing game;
  // The late reply keeps the try pending while the popup is clicked twice, cancelled and left with
  // back; just one request may come of it.
  game.server.fault("CardInventory.intensify", "delay 3000");
  ASSERT_NO_FATAL_FAILURE(game.open(game.card(809021), {806011}));
  auto popup = game.popup();
  for (int i = 0; i < 2; ++i) popup->btnTry.button->click();  // two fingers in one frame
  popup->OnClick(popup->btnCancel.gameObject);
  game.back();
  game.run(1);
  EXPECT_TRUE(popup->IsOpened());
  game.steps();
  EXPECT_EQ(game.answer(), RESULT::Refresh);
  EXPECT_EQ(game.requests(), 1);
}

TEST(Enhancement, leavesNothingBehind) {
  Enhancing game;
  auto visit = [&] {
    game.open(game.card(809021), {806011});
    game.tap(game.name() + "btnCancel");
    game.run(0.5);
  };
  // The first visit may load what stays for good, so counting starts after it. With the 50 that
  // follow, told has 51 entries.
  visit();
  auto before = DownloadingGame::held();
  for (int i = 0; i < 50; ++i) visit();
  EXPECT_EQ(DownloadingGame::held(), before);
  EXPECT_EQ(game.told.size(), 51u);
}

TEST(Enhancement, whatGoesWrong) {
  struct Case {
    const char* fault;
    std::string notice;  // that is answered with OK
  } cases[] = {
      {"code -6004", "Popup_Notice_1Btn"},
      {"code -7002", ""                 },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.fault);
    Enhancing game;
    auto before = game.inventory() + game.wallet();
    ASSERT_NO_FATAL_FAILURE(game.open(game.card(809021), {806011}));
    game.server.fault("CardInventory.intensify", c.fault);
    game.tap("Popup_Card_Intensify/btnTry");
    game.run(1.5);
    // The first code brings a notice whose OK ends it all; with the second the popup stays and is
    // left by its cancel button. Either way the caller gets None and nothing is spent.
    game.tap(c.notice.empty() ? "Popup_Card_Intensify/btnCancel" : c.notice + "/btnOk");
    EXPECT_EQ(game.answer(), RESULT::None);
    EXPECT_EQ(game.inventory() + game.wallet(), before);
    game.run(0.5);
    EXPECT_EQ(Popup::OpenCount(), 0);
  }
}

TEST(Enhancement, aNewPriceStartsTheGameAnew) {
  Enhancing game;
  ASSERT_NO_FATAL_FAILURE(game.open(game.card(809021), {806011}));
  auto before = game.serverInventory() + game.serverWallet();
  game.server.fault("CardInventory.intensify", "code -7012");
  game.tap("Popup_Card_Intensify/btnTry");
  ASSERT_TRUE(game.runUntil([] { return Popup::Focused() && !Enhancing::popup(); }));
  game.run(0.5);
  EXPECT_EQ(Popup::Focused()->GetMessageString(), LocaleControl::GetString(100102030));
  EXPECT_EQ(game.serverInventory() + game.serverWallet(), before);
  game.tap("Popup_Notice_1Btn/btnOk");
  EXPECT_TRUE(game.runUntil(&Restart::IsRestarting));
  // The caller is never told: the restart takes the place of an answer.
  EXPECT_TRUE(game.told.empty());
}

TEST(Enhancement, allPicturesAreThereWhenItOpens) {
  Enhancing game;
  constexpr int32_t material = 1;
  ASSERT_NO_FATAL_FAILURE(game.open(game.card(809021), {806011, material}));
  auto downloads = [&] {
    return std::ranges::count_if(game.server.log(), [](auto& seen) { return seen.what.starts_with("/content/"); });
  };
  // Counted after opening, so a picture that is first fetched during the steps raises the number.
  auto before = downloads();
  game.tap("Popup_Card_Intensify/btnTry");
  game.steps();
  EXPECT_EQ(downloads(), before);
}

TEST(Enhancement, needsPointsAndMaterials) {
  Enhancing game;
  auto tell = [&](RESULT result) { game.told.push_back(result); };
  LoadingIndicator::Active();
  IntensifyAssist::Open({.selectedCardItem = game.card(809021)}, tell);
  // Without materials the caller gets no result, yet the indicator it turned on is switched off.
  game.run(1);
  EXPECT_TRUE(game.told.empty());
  EXPECT_FALSE(LoadingIndicator::IsActive());

  int32_t tooMuch = UserControl::RhythmPoint() + 1;
  IntensifyAssist::Open(
      {.selectedCardItem = game.card(809021), .materialCardItemList = game.cards({806011}), .price = tooMuch}, tell);
  EXPECT_EQ(game.answer(), RESULT::NotEnough);
}

TEST(Enhancement, levelsBetweenComeFromTheTable) {
  PlayerWithCards game;
  auto cardOf = [](int32_t code, int16_t level, int16_t score) {
    Card card;
    card.cardID = code, card.grade = CardGrade::B, card.level = level, card.score = score;
    return card;
  };
  for (int32_t code : {805013, 1804003}) {
    auto now = std::make_shared<CardItem>(cardOf(code, 4, 77));
    auto shown = std::make_shared<CardItem>(cardOf(code, 1, 5));
    for (int16_t level : {2, 3}) {
      shown = NextLevel(*shown, now);
      auto bounds = shown->FindBalanceData();
      int32_t middle = (bounds->minScore + bounds->maxScore) / 2;
      EXPECT_EQ(shown->Level(), level);
      // Neither the 5 nor the 77 goes into it. Bounds of 20 and 30 would give 25, and for a prism
      // card 27.5, cut to 27.
      EXPECT_EQ(shown->Score(), now->IsPrism() ? int32_t(float(middle) * 1.1f) : middle);
    }
    // The next level is that of the real card, so the card itself comes back, not a made-up one.
    EXPECT_EQ(NextLevel(*shown, now), now);
  }
}
