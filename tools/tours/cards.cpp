// A new player looks after the cards: equips them, enhances, sells and exchanges some, takes one for a ticket, looks at
// others, and collects rewards for them.
#include "cards/book/card_book_control.h"
#include "cards/inventory_control.h"
#include "cards/tickets/select_group_assist.h"
#include "rhythm/ingame_view.h"
#include "server/account.h"
#include "settings/setting.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// Signs in once and goes through the inventory, tickets, card book and a play in a fixed order.
// Many steps name cards and rows by their place and start from the screen the step before left
// open, so WalkInventory's order cannot be changed freely.
struct InventoryWalk : SignedInWalk {
  using SignedInWalk::SignedInWalk;

  // --- Steps

  void stopAtAllSizes(const std::string& picture) {
    // The size used by the other steps comes last and stays set. Its picture has the plain name,
    // the others add their width: "decks 1560", "decks 1024", "decks".
    for (auto [width, height] : {
             std::pair(1560, 720), {1024, 768},
               {1136, 640}
    }) {
      game.setScreen(width, height);
      game.run(1.2);  // the background follows within a second
      game.stop(width == 1136 ? picture : fmt::format("{} {}", picture, width));
    }
  }
  void answerAll() {  // what is told one after the other
    double end = Time::now() + 60;
    // Stops after ten rounds without a popup, about a second, or after a minute. Each popup
    // restarts the count, so one that opens shortly after another is answered too.
    for (int quiet = 0; quiet < 10 && Time::now() < end; game.run(0.1)) {
      bool isAsked = Popup::OpenCount() > 0;
      quiet = isAsked ? 0 : quiet + 1;
      if (isAsked) closePopup();
    }
  }

  void scrollTo(const std::string& path) {  // a row below, and touches it
    // A tap that throws means the row is out of reach; the list is dragged a little and the tap
    // tried again, up to 20 times. The drag runs along x = 568, the middle of a screen 1136 wide,
    // so that size has to be set.
    for (int tries = 0; tries < 20; ++tries) try {
        game.tap(path);
        return settle();
      } catch (const std::runtime_error&) {  // not to be seen yet
        game.drag({568, 260}, {568, 420}, 0.4);
        game.run(1);
      }
    throw std::runtime_error("there is no " + path);
  }

  // --- The inventory

  void lookAround() {
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    settle();
    stopAtAllSizes("decks");
    std::set<size_t> wanted{1, 7, 13};  // members
    auto& groups = InventoryControl::DisplayGroupList();
    // Pages through the groups once at most and stops early when each wanted size has been found.
    // Afterwards it pages on to the group with code 1, which the later steps expect.
    for (size_t i = 0; i < groups.size() && !wanted.empty(); ++i) {
      int32_t index = 0, subIndex = 0;
      InventoryControl::GetCurrentGroup(index, subIndex);
      // erase returns 1 only the first time a wanted size turns up, so each size is pictured once
      // and other sizes are passed over.
      if (auto members = groups.at(size_t(index))->CardItemList.size(); wanted.erase(members))
        game.stop(fmt::format("a group of {}", members));
      touch({"pages/right"});
    }
    while (InventoryControl::SelectedGroupCode() != 1) touch({"pages/right"});
    show("btnSort", "in which order");
    // The steps after this pick cards by their place in the list, which depends on this order.
    touch({"sortView/high"});
  }

  void equip() {
    touch({"deck/2"});
    stopAtAllSizes("an artist's card");
    touch({"cardView/Container/0"});
    stopAtAllSizes("two cards");
    show("btnEquip", "the better one is equipped");
  }

  void enhance() {
    touch({"mainView/btnIntensify"});
    show("btnRecommend", "materials");
    stopAtAllSizes("materials");
    show("intensifyView/btnTry", "enhance it?");
    // Followed by a fixed time instead of a wait for rest, so that the picture falls into the
    // middle of the steps.
    tap("btnTry");
    game.run(1.5);
    game.stop("half through the steps");
    answerAll();
    game.stop("after the steps");
  }

  void sell() {
    // Leaves the enhancement first, then takes the card in place 1; exchange() goes on with place
    // 0.
    touch({"heading/back", "heading/back", "cardView/Container/1"});
    show("btnSell", "sell one");
    touch({"Popup_Card_Sell/btnOk"});
    show("btnSellBundle", "sell many");
    show("Popup_Card_Sell_Bundle/btnOk", "so many");
    show("Popup_Notice_2Btn/btnOk", "they are sold");
    answerAll();
  }

  void exchange() {
    touch({"cardView/Container/0", "btnExchangeTheme"});
    answerFirstQuestion();
    game.stop("another theme");
    // The pictures come one second and three seconds after the tap, during the turn and after it.
    tap("btnExchange");
    game.run(1);
    game.stop("the new card turns");
    game.run(2);
    game.stop("the new card");
    answerAll();
    touch({"heading/back"});
  }
  void answerFirstQuestion() {
    // The question may or may not come. An empty dump means that it is not there, and the walk
    // goes on without a tap.
    if (!game.dump("Popup_Notice_2Btn").empty()) touch({"Popup_Notice_2Btn/btnOk"});
  }

  // --- Tickets

  void useMail() {  // for a card of the first group
    touch({"TopView/moreButton", "TopView/messageButton", "Popup_Message_List/tabs/select"});
    // Uses the first message under the tab just chosen, so the ticket has to be on top there.
    touch({"Popup_Message_List/list/Container/0/btnReceipt"});
    stopAtAllSizes("groups for a ticket");
    show("Popup_ChangeGroup/itemBase/0", "groups of a family");
    touch({"Popup_SelectSubGroup/itemBase/0"});
    stopAtAllSizes("cards, and one that opens later");
    show("Popup_SelectCard_Artist/itemBase/0", "this card?");
    tap("Popup_SelectCard_Detail/btnOk");
    awaitObject("Popup_Card_Get");
    game.run(2);
    game.stop("the card came");
    touch({"Popup_Card_Get/btnOk", "Popup_Message_List/btnX"});
  }
  // Opens the choice directly, as if 12 tickets were held, and goes as far as the popup named by
  // `question`. It is closed there without a confirmation, so the three calls do not depend on
  // each other.
  void useBought(PaymentCategory category, const char* question, const std::string& picture) {
    constexpr int64_t held = 12;
    SelectGroupAssist::Open_Store(0, 0, held, category, {}, [](bool) {});
    touch({"Popup_ChangeGroup/itemBase/2"});
    awaitObject(question);
    settle();
    game.stop(picture);
    Popup::CloseAll(true);
    game.run(0.5);
  }
  void useTickets() {
    useMail();
    useBought(PaymentCategory::SELECT_CARD, "Popup_SelectCard_Artist/itemBase/0", "bought tickets");
    useBought(PaymentCategory::SELECT_ARTIST, "Popup_Ticket/btnOk", "a ticket for artists");
    useBought(PaymentCategory::SELECT_GROUP, "Popup_Ticket/btnOk", "a ticket for a group");
  }

  // Gives the place of a theme in the list of group 1, which callers use as a row number in a
  // popup's path. This works only while the popup lists the themes in the same order. A theme that
  // is not there gives the length of the list.
  static ptrdiff_t rowOf(int32_t theme) {  // among those of the first group
    constexpr int32_t group = 1;
    auto& themes = CardBookControl::GetGroupItem(CardBookControl::MyInfo()->GroupList, group)->ThemeList;
    return std::ranges::find(themes, theme, [](auto& each) { return each->Data->Code(); }) - themes.begin();
  }

  // --- A closer look

  void fetchMedia() {  // agrees to the download
    // The condition also acts: each round closes a question or a gauge that is in front. It is
    // fulfilled once neither of them nor the card's own popup is in front and nothing is loading,
    // whether a popup or a new scene follows.
    await("what it shows", [this] {
      auto popup = Popup::Focused();
      auto name = popup ? popup->object()->name : "";
      bool isAsked = name == "Popup_Notice_2Btn" || name == "Popup_Gauge";
      if (isAsked) closePopup();
      return !isAsked && name != "Popup_Card_Info" && !LoadingIndicator::IsActive();
    });
    game.run(1);
  }
  void lookAtCards() {
    touch({"deck/0"});
    show("btnInfo", "about a card");
    tap("Popup_Card_Info/touch");
    fetchMedia();
    stopAtAllSizes("a large photo");
    touch({"zoomClose", "Popup_Card_Info/btnOk"});
    lookAtFilm();
    lookAtSpace();
  }
  void lookAtFilm() {  // of the card that came for the ticket
    touch({"cardView/Container/1"});
    tap("equipView/picture");
    fetchMedia();
    stopAtAllSizes("a film");
    tap("Popup_Card_PortraitView/btnPlay");
    game.run(1.5);
    game.stop("it plays");
    touch({"Popup_Card_PortraitView/btnOk", "btnCancel", "heading/back"});
  }
  void lookAtSpace() {
    constexpr int64_t hour = 3'600'000, day = 24 * hour;
    // Rounds down to the start of the day in UTC and adds a day, so the clock is only moved
    // forward. From day 10 at 15:00 this gives the start of day 11, and the walk then sees its
    // noon and its 20:00.
    auto midnight = Time::unixMs() / day * day + day;
    game.setDate(midnight + 12 * hour);
    touch({"deck/1", "cardView/Container/0"});
    tap("equipView/picture");
    fetchMedia();
    reach(SCENE_TYPE::CardDetail);
    game.run(2);
    stopAtAllSizes("a space by day");
    game.setDate(midnight + 20 * hour);
    game.run(3);
    game.stop("a space by night");
    game.back();
    reach(SCENE_TYPE::Inventory);
    settle();
    // Shows that the way back restores the cards that were open, on which the taps below rely.
    game.stop("back at the same two cards");
    touch({"btnCancel", "heading/back"});
  }

  // --- The card book

  void lookAtCollectedCard() {  // in its space, and comes back to its row
    // Column 1 is the second card of the row for theme 807. The row is looked up each time, as its
    // number depends on the order of the themes.
    scrollTo(fmt::format("Popup_CardBook_Detail/Container/{}/1/button", rowOf(807)));
    touch({"Popup_Card_Info/touch"});
    reach(SCENE_TYPE::CardDetail);
    settle();
    game.back();
    reach(SCENE_TYPE::CardBook);
    settle();
    game.stop("back at the collected card");
    touch({"Popup_Card_Info/btnOk"});
    game.stop("back at its row");
  }

  void lookAtAnotherBook() {  // as the screens of the leagues open it
    User owner;
    server.run([&owner](standin::World& world) {
      auto isNamed = [](auto& each) { return !each.nickname.empty() && each.objectID != UserControl::ObjectID(); };
      // Takes some player who has a nickname and is not the one signed in; the world must hold
      // one, as the result is used unchecked. The record is copied into `owner` for use outside
      // the closure.
      owner = fromJson<User>(standin::recordOf(*world.players.find(isNamed)));
    });
    Shared<CardBookControl::Info> book;
    CardBookControl::GetList(false, owner.objectID, [&](int32_t, auto found) { book = found; });
    // The answer is written into the local `book`, so the function has to wait for it here before
    // it uses the book or returns.
    await("another player's book", [&] { return book != nullptr; });
    book->Person = Person(owner);
    book->Sort();
    // Set before the scene opens, with person and order already filled in, so that the scene finds
    // a finished book.
    CardBookControl::SharedInfo = CardBookControl::OthersInfo = book;
    LoadingIndicator::Active();
    SceneControl::OpenScene(SCENE_TYPE::CardBook);
    reach(SCENE_TYPE::CardBook);
    settle();
    stopAtAllSizes("another player's book");
    touch({"CardBookScene/back"});
    reachHub();
  }

  void collect() {
    tap("btnMyCollection");
    tap("Popup_MyCollection_Index/btnCardBook");
    reach(SCENE_TYPE::CardBook);
    settle();
    stopAtAllSizes("the card book");
    for (std::string ladder : {"cardCollectionPoint", "themeCollectionPoint"}) {
      tap(ladder + "/btnReceive");
      settle();
      game.stop("a reward of " + ladder);
      // The popups of the first reward have to be gone before the next ladder can be tapped.
      answerAll();
    }
    touch({"CardBookScene/safe/groups"});
    stopAtAllSizes("groups of the book");
    show("btnAllCard", "all cards");
    touch({"Popup_CardBook_All/btnX", "cells/0"});
    // Some groups open at once and others first ask for one of their family, so both ways are
    // accepted.
    if (!game.dump("Popup_CardBook_SelectSubGroup").empty()) touch({"Popup_CardBook_SelectSubGroup/itemBase/0"});
    stopAtAllSizes("a group of the book");
    lookAtCollectedCard();
    touch({"Popup_CardBook_Detail/btnX", "CardBookScene/back"});
    reachHub();
  }

  // --- A theme, and a song with it

  void equipCompleteTheme() { scrollTo(fmt::format("Popup_Theme_Select/Container/{}/equipButton", rowOf(803))); }
  void chooseTheme() {
    show("btnSelectGroup", "groups");
    touch({"Popup_ChangeGroup/btnX", "themeEquip"});
    stopAtAllSizes("themes");
    // play() counts on this theme: its opening score includes the bonus.
    equipCompleteTheme();
    game.stop("a complete theme is equipped");
  }
  void play() {
    tap("LobbyScene/inventory");
    reach(SCENE_TYPE::Inventory);
    settle();
    tap("selectMusic");
    awaitSongs();
    startChosenSong();
    reach(SCENE_TYPE::Ingame, 60);
    await("the play", [] { return IngameView::Instance && IngameView::Instance->State == IngameView::STATE::Running; });
    constexpr int32_t ofCompleteTheme = 286;
    // Checked as soon as the play runs, before any note is hit. The walk in carddata.cpp expects
    // the same 286, so a change to the bonus concerns both.
    if (auto score = IngameView::Instance->Score->CalcIngameScore().score; score != ofCompleteTheme)
      throw std::runtime_error(fmt::format("the play begins at {}", score));
    game.stop("the play begins with the bonus");
  }
};

void WalkInventory(Headless& game) {
  {
    InventoryWalk walk(game);
    Setting::SetInventorySort(false);  // by debut: the walk names groups by their places
    walk.signIn();
    walk.lookAround();
    walk.equip();
    walk.enhance();
    walk.sell();
    walk.exchange();
    walk.chooseTheme();
    walk.useTickets();
    walk.lookAtCards();
    walk.collect();
    walk.lookAtAnotherBook();
    walk.play();
    walk.expectFilledPorts({"CardBookControl_", "CardControl_", "GroupControl_", "ArtistControl_", "InventoryControl_",
                            "GradeUpView_", "EmblemInfo_", "ViewControl_SmallCardOf"});
  }
  // Runs after the block above has ended the walk, which still needs the signed-in player.
  UserControl::Close();
}

Tour tour{"cards", WalkInventory};

}  // namespace
