/*
 * Opens the popups for choosing a group, taps them as a player would and checks what the callback
 * is told. GroupGame gathers the group codes to choose from and keeps the latest answer in told,
 * which its listener fills and answer() takes out again. A test therefore opens, taps and calls
 * answer() before it opens with the same listener once more. Ticket() makes the event data that
 * decides which groups the ticket's grid offers, so it is set before that grid opens.
 */
#include "app/overlays/loading_indicator.h"
#include "app/popups/view_control.h"
#include "cards/change_group_assist.h"
#include "cards/screens/select_sub_group_popup.h"
#include "events/hub/event_select_card_control.h"
#include "tests/cards/player_with_cards.h"
#include "wallet/player_choices.h"

namespace {

using Told = std::pair<bool, int32_t>;
const std::string all = "Popup_ChangeGroup", ofFamily = "Popup_SelectSubGroup", ofTicket = "Popup_Event_SelectGroup";

// What it doesn't list is free.
NetPorts::EventCards Ticket(const std::vector<int32_t>& groups, const std::vector<int32_t>& cards = {},
                            const std::vector<int32_t>& artists = {}) {
  // All codes go into one inner list, so {5, 9} becomes {{"5", "9"}}; without codes the outer list
  // stays empty.
  auto listed = [](const std::vector<int32_t>& codes) {
    NetPorts::TextLists lists;
    for (int32_t code : codes) lists.resize(1), lists[0].push_back(std::to_string(code));
    return lists;
  };
  return {{}, {0}, listed(groups), listed(cards), listed(artists), 1, false};
}

struct GroupGame : PlayerWithCards {
  int32_t single = 0, family = 0, second = 0;  // a group without family, and two of one family
  std::vector<int32_t> codes;                  // of all entries, and the second one
  std::optional<Told> told;
  // Fails when it is called again before answer() has emptied told. It holds this, so the game has
  // to outlive the popups that may still call it.
  ChangeGroupAssist::CompleteCallback listener = [this](bool isOk, int32_t code) {
    EXPECT_FALSE(told) << "told twice";
    told = {isOk, code};
  };

  GroupGame() {
    InventoryControl::OpenGroup();
    // The last entry of either kind stays in single and in family. second is set together with
    // family, so both are of one family, and that family needs at least two groups in its list.
    for (auto& entry : InventoryControl::DisplayGroupList()) {
      codes.push_back(entry->Code());
      if (!entry->IsSubGroup())
        single = entry->Code();
      else
        family = entry->Code(), second = entry->SubGroupList[1]->Code();
    }
    codes.push_back(second);
  }

  // As the player finds it: by its name, in that grid.
  std::string cellOf(const std::string& popup, int32_t group) {
    runUntil([&] { return !dump(popup + "/itemBase/0").empty() && !LoadingIndicator::IsActive(); });
    auto item = InventoryControl::GetMajorGroupItem(group);
    auto name = popup == ofFamily ? item->FindSubGroupItem(group)->ProfileGroupName() : item->ProfileGroupName();
    // The search ends at the first cell that isn't there and returns its path too, so a missing
    // group shows up as a tap on nothing. The quotes keep a name from matching inside a longer
    // one.
    for (int i = 0;; i++) {
      auto cell = fmt::format("{}/itemBase/{}", popup, i);
      auto text = dump(cell);
      if (text.empty() || text.find('"' + name + '"') != text.npos) return cell;
    }
  }
  Told answer() {
    runUntil([&] { return told.has_value(); });
    // Emptying told makes room for the next answer. If none came, the caller gets false and -999,
    // which no test here expects.
    return std::exchange(told, {}).value_or(Told{false, -999});
  }
};

}  // namespace

TEST(ChooseGroup, everyWayIsAnswered) {
  GroupGame game;
  EventSelectCardControl::SetEventCardInfo(Ticket(game.codes));
  struct Case {
    const char* what;
    std::function<void()> open;
    std::string grid;
    int32_t present;  // as the player leaves it
    bool hasAll;
  } cases[] = {
      {"all groups",   [&] { ChangeGroupAssist::Open(game.single, game.listener, false); },            all,      game.single, false},
      {"artist packs", [&] { ChangeGroupAssist::Open(true, game.single, game.codes, game.listener); }, all,      game.single,
       true                                                                                                                        },
      {"a ticket",     [&] { ChangeGroupAssist::Open(game.codes, 1, game.listener); },                 ofTicket, 0,           false},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    c.open();
    game.tapOn(c.grid + "/btnX");
    EXPECT_EQ(game.answer(), Told(false, c.present));

    c.open();
    game.tapOn(game.cellOf(c.grid, game.single));
    // Choosing the group that is already present counts as no change and gives false. The ticket
    // starts with 0, so there the same tap gives true.
    EXPECT_EQ(game.answer(), Told(c.present != game.single, game.single));

    c.open();
    game.tapOn(game.cellOf(c.grid, game.family));
    // Closing the family's popup must not answer: if it did, told would still be full when the
    // second group is chosen, and the listener would fail.
    game.tapOn(ofFamily + "/btnX");  // back to all groups
    game.tapOn(game.cellOf(c.grid, game.family));
    game.tapOn(game.cellOf(ofFamily, game.second));
    EXPECT_EQ(game.answer(), Told(true, game.second));

    if (!c.hasAll) continue;
    c.open();
    game.tapOn(c.grid + "/itemBase/0");
    EXPECT_EQ(game.answer(), Told(true, -1));
  }

  ChangeGroupAssist::Open(game.codes, 1, game.listener);
  game.tapOn(ofTicket + "/-1");
  EXPECT_EQ(game.answer(), Told(true, -1)) << "later";

  ChangeGroupAssist::Open(true, -1, game.listener);
  game.tapOn(all + "/itemBase/0");
  EXPECT_EQ(game.answer(), Told(false, -1)) << "all live themes, as before";
}

TEST(ChooseGroup, aTicketOffersWhatItLists) {
  GroupGame game;
  auto ofGroup = [](int32_t group) { return CardControl::FindToCardList(group).front(); };
  auto card = ofGroup(game.single), other = ofGroup(game.family);
  // Cards and artists both have to fit. With the single group's card but an artist of the other
  // group, no card meets both lists, so the group isn't offered.
  struct Case {
    std::vector<int32_t> cards, artists;
    bool isOffered;
  } cases[] = {
      {{},              {},                    true },
      {{card->Code()},  {},                    true },
      {{other->Code()}, {},                    false},
      {{},              {card->ArtistCode()},  true },
      {{card->Code()},  {other->ArtistCode()}, false},
      {{card->Code()},  {card->ArtistCode()},  true },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} {}", fmt::join(c.cards, ","), fmt::join(c.artists, ",")));
    EventSelectCardControl::SetEventCardInfo(Ticket({game.single}, c.cards, c.artists));
    ChangeGroupAssist::Open(game.codes, 1, game.listener);
    // Waits for the button, not for a cell, because in the false cases no cell ever comes.
    game.runUntil([&] { return !game.dump(ofTicket + "/btnX").empty(); });
    EXPECT_EQ(!game.dump(ofTicket + "/itemBase/0").empty(), c.isOffered);
    game.tapOn(ofTicket + "/btnX");
    game.answer();
  }
}

TEST(ChooseGroup, theLaterCallerIsAnswered) {
  GroupGame game;
  ChangeGroupAssist::Open(game.single, [](auto&&...) { ADD_FAILURE() << "another one asks now"; }, false);
  // The second call takes the place of the first, whose callback must stay silent from here on.
  ChangeGroupAssist::Open(game.single, game.listener, false);
  game.tapOn(all + "/btnX");
  EXPECT_EQ(game.answer(), Told(false, game.single));
  if (Popup::Focused()) Popup::CloseAll(false);
  game.run(0.5);
}

TEST(ChooseGroup, oneOfAFamilyIsOn) {
  GroupGame game;
  int32_t chosen = -1;
  bool isOk = false;
  auto params = std::make_shared<SelectSubGroupPopup::Params>();
  params->itemCount = 9;
  params->selectedIndex = 1;
  params->btnOkText = "OK";
  params->createItemCallback = [](auto&&, int32_t index, const Ref<Object>& item) {
    item->get<SubGroupView>()->Set(nullptr, fmt::format("Group {}", index), index == 1);
  };
  // Told at the tap, before OK. It holds locals by reference, so the test waits for isOk before
  // they go.
  params->valueChangedCallback = [&](auto&&, int32_t index) { chosen = index; };
  ViewControl::OpenPopup("Custom/Popup_Inventory_SelectSubGroup", params,
                         ViewControl::TellingIsOk([&](bool ok) { isOk = ok; }));
  const std::string popup = "Popup_Inventory_SelectSubGroup/";
  game.tapOn(popup + "itemBase/2");
  EXPECT_EQ(chosen, 2);
  EXPECT_NE(game.dump(popup + "itemBase/2/Base/On"), "");
  EXPECT_EQ(game.dump(popup + "itemBase/1/Base/On"), "");
  EXPECT_EQ(game.dump(popup + "itemBase/1/Base/Off"), "") << "the present one has its own mark";
  EXPECT_NE(game.dump(popup + "itemBase/0/Base/Off"), "");
  game.tapOn(popup + "btnOk");
  EXPECT_TRUE(game.runUntil([&] { return isOk; }));
}
