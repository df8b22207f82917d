/*
 * Plays the card book against a test server: cards are granted or collected there and entered in
 * the book, whose grades, marks, points, rewards and favorites are then checked, partly against
 * the server's own record. BookGame supplies the game and the repeated sign-in, grades() turns the
 * book into one comparable string, and BookEvents records what is broadcast while it lives. Cards
 * put straight into the server's world need signInAgain(), which loads the book before the
 * inventory is entered in it.
 */
#include "server/card_book.h"

#include "app/ports/carddata.h"
#include "cards/book/card_book_control.h"
#include "tests/cards/player_with_cards.h"
#include "wallet/player_choices.h"
#include "wallet/user_prefs.h"

using Book = CardBookControl;
using enum CardGrade;

namespace {

// "1 R 2 C ...": the groups' grades, a + behind those that rose.
std::string grades() {
  std::string text;
  auto add = [&](const Shared<BookGroup>& group) {
    auto grade = group->GetGrade(true);
    // The grade indexes the letters, so C to R have to stay 0 to 4; NON has no letter and is
    // sorted out first.
    text += fmt::format("{} {}{} ", group->Group->Code(), grade == NON ? '-' : "CBASR"[size_t(grade)],
                        group -> IsGradeup ? "+" : "");
  };
  for (auto& group : Book::MyInfo()->GroupList) {
    if (!group->IsSubGroup()) add(group);
    for (auto& sub : group->SubGroupList) add(sub);
  }
  return text;
}

void lookAtAll() {
  for (auto& group : Book::MyInfo()->GroupList) {
    group->HideNew();
    for (auto& sub : group->SubGroupList) sub->HideNew();
  }
}

// Hears events from construction to destruction, so a test creates it after the sign-ins it
// doesn't want to hear. The listeners capture this, so the object has to stay where it was made.
class BookEvents {  // "new:0 collection:1 ..."
 public:
  BookEvents() {
    for (auto& [name, key] : keys) {
      auto& added =
          listeners_.emplace_back(key, [this, name](bool value) { heard += fmt::format("{}:{:d} ", name, value); });
      BroadcastTunnel<std::string, bool>::Add(added.first, added.second);
    }
  }
  ~BookEvents() {
    // Takes off the same key and delegate pairs that were added, before heard is destroyed.
    for (auto& [key, listener] : listeners_) BroadcastTunnel<std::string, bool>::Remove(key, listener);
  }
  std::string heard;

 private:
  static constexpr std::pair<const char*, EventKey<bool>> keys[] = {
      {"new",        EventKeys::CardBookCardNew      },
      {"collection", EventKeys::CardBookCollection   },
      {"best",       EventKeys::CardBookBestCard     },
      {"favorites",  EventKeys::CardBookFavoriteGroup},
  };
  std::vector<std::pair<EventKey<bool>, Delegate<void(bool)>>> listeners_;
};

struct BookGame : PlayerWithCards {
  ptrdiff_t asked(const char* command) {
    auto log = server.log();
    // Counts over the whole log, so a test compares the counts before and after a step.
    return std::ranges::count(log, std::string(command), &standin::Seen::what);
  }
  // The player signs in once more on this device.
  void signInAgain() {
    auto owner = UserControl::ObjectID();
    // The book has to be loaded first, since the next step enters the inventory's cards in it.
    EXPECT_EQ(
        answerOf([=](auto done) { Book::GetList(true, owner, [done](int32_t result, auto&&) { done(result); }); }),
        1000);
    EXPECT_EQ(enterInBook(InventoryControl::Cards(), true), 1000);
  }
  void collect(int64_t group, CardGrade grade) {  // all of its cards, before this sign-in
    player([=](auto& each, auto& world) { standin::collectGroup(world, each, group, int64_t(grade)); });
    signInAgain();
  }
};

}  // namespace

TEST(CardBook, whatANewPlayerFinds) {
  BookGame game;
  EXPECT_EQ(grades(), "1 R 2 C 3 R 4 C 5 C 6 C 7 C 8 C 9 C 10 C 11 C 12 C ");
  // Groups 1 and 3 are both R here, so the grade alone doesn't settle which is best.
  EXPECT_EQ(Book::MyInfo()->BestCardBook->Group->Code(), 1);
  EXPECT_FALSE(Book::IsGroupNewMark()) << "his first cards are no news";
  int32_t collected = 0;
  game.player([&](auto& player, auto&) { collected = int32_t(player.list("cardBook", "cards").size()); });
  EXPECT_EQ(Book::MyInfo()->CardCollectCurrentPoint, collected);
  EXPECT_GT(Book::GetThemePoint(), 0);
}

TEST(CardBook, newAndBetterCardsAreEntered) {
  BookGame game;
  game.signInAgain();
  lookAtAll();
  game.signInAgain();
  EXPECT_FALSE(Book::IsGroupNewMark());
  BookEvents events;

  auto before = game.asked("CardBook.regist");
  EXPECT_EQ(game.enterInBook({game.grant(810007, 0)}), 1000);
  auto b = game.grant(808008, 1), a = game.grant(808008, 2);
  // Both grades of one card go in a single request, and A is kept. The next call, with b alone,
  // sends nothing: three calls, two requests, two rounds of events.
  EXPECT_EQ(game.enterInBook({b, a}), 1000);
  EXPECT_EQ(game.enterInBook({b}), 1000) << "it is there as A";
  EXPECT_EQ(game.asked("CardBook.regist") - before, 2);
  EXPECT_EQ(events.heard, "new:0 collection:1 best:1 favorites:1 new:0 collection:1 best:1 favorites:1 ");
  auto theme = Book::GetGroupItem(Book::MyInfo()->GroupList, 2)->FindTheme(808);
  ASSERT_TRUE(theme);
  EXPECT_EQ(theme->CardList[2]->Grade(), A);
  EXPECT_TRUE(Book::IsGroupNewMark());

  game.signInAgain();
  EXPECT_TRUE(Book::IsGroupNewMark()) << "the player hasn't looked at them";
  lookAtAll();
  game.signInAgain();
  EXPECT_FALSE(Book::IsGroupNewMark());
}

TEST(CardBook, aFailureChangesNothing) {
  BookGame game;
  game.signInAgain();
  int32_t count = Book::MyInfo()->CardCollectCurrentPoint;
  auto card = game.grant(809018, 3);
  // This fault hits one request: the sign-in below succeeds without mend() and enters the card
  // from the inventory.
  game.server.fault("CardBook.regist", "code -9000");
  EXPECT_EQ(game.enterInBook({card}), -9000);
  EXPECT_EQ(Book::MyInfo()->CardCollectCurrentPoint, count);
  game.signInAgain();
  EXPECT_EQ(Book::MyInfo()->CardCollectCurrentPoint, count + 1);

  // The server has exchanged the theme, whatever becomes of the book.
  game.server.fault("CardBook.regist", "code -9000");
  EXPECT_EQ(game.answerOf([&](auto done) {
    InventoryControl::ThemeExchange(card, [=](int32_t result, auto&&) { done(result); });
  }),
            1000);

  Book::Close();
  EXPECT_EQ(game.enterInBook({game.grant(810018, 3)}), 1000) << "without a book the next sign-in enters it";
}

TEST(CardBook, groupsRiseOnce) {
  BookGame game;
  game.collect(6, B);
  EXPECT_EQ(game.enterInBook({game.grant(802026, 2)}), 1000);  // the mail has this one
  // With all of group 6 at B, one A card lifts the group to A. The leading space keeps a code such
  // as 16 from matching.
  EXPECT_NE(grades().find(" 6 A+ "), std::string::npos) << grades();
  auto groups = Ports::CardBookControl_MyGroups();
  // The result is dereferenced at once, so the book has to contain a group with two subgroups.
  auto& family = *std::ranges::find_if(groups, [](auto& group) { return group.SubGroupList.size() == 2; });
  family.SubGroupList[0].ForgetGradeup();
  EXPECT_EQ(game.enterInBook({game.grant(803026, 2)}, true), 1000);
  game.signInAgain();
  EXPECT_EQ(grades().find('+'), std::string::npos) << grades();
}

TEST(CardBook, rewardsOfTheLadders) {
  BookGame game;
  game.collect(5, R);
  for (auto type : {CollectionAchievementDataControl::TYPE::CARD, CollectionAchievementDataControl::TYPE::THEME}) {
    auto step = CollectionAchievementDataControl::CurrentLevel(type);
    ASSERT_TRUE(step);
    EXPECT_EQ(step->Level(), 1);
    Book::GetReward(type);
    // GetReward takes no callback here, so the test waits until the current step is no longer the
    // one remembered.
    EXPECT_TRUE(game.waitFor([&] { return CollectionAchievementDataControl::CurrentLevel(type) != step; }));
    EXPECT_EQ(CollectionAchievementDataControl::CurrentLevel(type)->Level(), 2);
    EXPECT_EQ(game.wallet(), game.serverWallet());
  }
  game.signInAgain();
  // The index counts from 0, so 1 is level 2: the reward taken outlasts the sign-in.
  EXPECT_EQ(CollectionAchievementDataControl::CurrentIndex(CollectionAchievementDataControl::TYPE::CARD), 1);
}

TEST(CardBook, favorites) {
  BookGame game;
  auto list = [] {
    // An unknown list and an empty one both read as empty text, so where the difference matters
    // the test asks CardFavoriteGroupList() itself.
    return UserControl::GetSerializedString(UserControl::CardFavoriteGroupList().value_or(std::vector<int32_t>()));
  };
  auto serverList = [&] {
    std::vector<int32_t> codes;
    game.player([&](auto& player, auto&) {
      codes = fromJson<std::vector<int32_t>>(Json(player.list("cardBook", "favoriteGroups")));
    });
    return UserControl::GetSerializedString(codes);
  };
  // The favorites arrive some time after the sign-in, and SetFavorite refuses until they are
  // known.
  game.runUntil([&] { return list() != ""; });
  EXPECT_EQ(list(), "1,2,4,8");
  EXPECT_TRUE(Book::SetFavorite(5));
  EXPECT_FALSE(Book::SetFavorite(6)) << "a sixth one";
  EXPECT_EQ(list(), "1,2,4,8,5");
  LoginControl::GroupSorting.Set(int32_t(GroupSortType::FILTER_SOLO));
  InventoryControl::UpdateDisplayGroupList(false);
  Book::SaveFavoriteList();
  EXPECT_EQ(list(), "1,2,4,8,5") << "whatever songs are listed";
  // SetFavorite is a switch: for a group already in the list it takes the group out, so these five
  // calls empty it.
  for (int32_t code : {1, 2, 4, 8, 5}) EXPECT_TRUE(Book::SetFavorite(code));
  Book::SaveFavoriteList();
  EXPECT_TRUE(game.runUntil([&] { return serverList() == ""; })) << "also an empty list is told";
  EXPECT_EQ(list(), "");

  // One failure must not hide what the server knows.
  game.server.fault("CardBook.getFavoriteGroup", "code -9000", 0);
  game.signIn();
  game.run(1);
  EXPECT_FALSE(UserControl::CardFavoriteGroupList());
  EXPECT_FALSE(Book::SetFavorite(5));
  game.run(1);
  EXPECT_FALSE(UserControl::CardFavoriteGroupList());
  // The list is still unknown here. Saving it as an empty one would wipe the favorites on the
  // server.
  Book::SaveFavoriteList();  // the card book closes
  game.run(1);
  EXPECT_EQ(serverList(), "1,2,4,8");
  game.server.mend();
  // Still refused, but this call leads to the list being loaded, with group 5 added once it is
  // there. The refused call before mend() must leave nothing behind, as switching 5 twice would
  // take it out again.
  EXPECT_FALSE(Book::SetFavorite(5));
  EXPECT_TRUE(game.runUntil([&] { return list() == "1,2,4,8,5"; })) << list();
}
