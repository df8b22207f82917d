// What the tables of cards cost, and a player with thousands of cards.
#include "app/ports/carddata.h"
#include "benchmarks/measure.h"
#include "carddata/widgets/card_view.h"
#include "carddata/widgets/card_view_data.h"
#include "cards/book/card_book_control.h"
#include "cards/book/screens/card_book_detail_popup.h"
#include "cards/inventory_control.h"
#include "cards/rules/card_list.h"
#include "cards/rules/card_order.h"
#include "cards/rules/materials.h"
#include "data/open_storage.h"
#include "engine/layout_files.h"
#include "foundation/collections/sort.h"
#include "tools/tours/signed_in_walk.h"

namespace {

// The originals count as one of the eleven.
constexpr int32_t copies = 11;    // of the demo's groups, with their artists and cards
constexpr int64_t owned = 5'000;  // cards of the player

void Print(const std::string& what, double seconds) { fmt::print("{:<34} {:9.4f} ms\n", what, 1e3 * seconds); }

// A list of its own, which can be indexed and stays as it is when the tables are opened anew.
std::vector<Shared<CardData>> Rows() {
  std::vector<Shared<CardData>> rows;
  for (auto row : Storage<int32_t, CardData>::Values()) rows.push_back(row);
  return rows;
}

// Runs once with the demo's tables and once with the multiplied ones. Closing first takes the old
// tables out of the memory reading; the time is measured afterwards, with the tables already open.
void OpenTables() {
  CardControl::Close();
  double before = Megabytes();
  CardControl::Open();
  double held = Megabytes() - before;
  Print(fmt::format("opening {} cards", Rows().size()), Measure(&CardControl::Open));
  fmt::print("{:<34} {:9.1f} MB\n", "memory for them", held);
}

// Replaces the table of Row by its rows and their copies. The new rows are gathered first, because
// Open puts them in the place of those being read. The codes are raised by 0, 10,000,000 and so on
// up to 100,000,000, which leaves them well inside 32 bits as long as the demo's own codes are
// small.
template <class Row>
void Multiply(const std::function<bool(Row&, int32_t more)>& renumber) {  // false: there is only one of that kind
  std::vector<Shared<Row>> all;
  for (auto row : Storage<int32_t, Row>::Values())
    for (int32_t copy = 0; copy < copies; ++copy) {
      auto another = std::make_shared<Row>(*row);
      // A row that renumber refuses would keep its code in all eleven copies, so only the first is
      // taken.
      if (renumber(*another, copy * 10'000'000) || copy == 0) all.push_back(another);
    }
  Storage<int32_t, Row>::Open(all, [](auto& row) { return row.code32; });
}
// Cards and artists come before the groups, since they look their group up among the original
// ones.
void MultiplyGroups() {
  auto isOfGroup = [](auto& row) { return GroupControl::Find(row.group) != nullptr; };
  Multiply<CardData>([=](auto& card, int32_t more) {
    // Asked while the row still has its old group; the raised code isn't known to GroupControl
    // yet.
    if (!isOfGroup(card)) return false;
    // The same amount for all three keeps a copied card with the copied group and artist: card 5
    // of group 2 becomes card 30,000,005 of group 30,000,002 in the copy with index 3.
    for (auto code : {&card.code32, &card.group, &card.artist}) *code += more;
    return true;
  });
  Multiply<ArtistData>([=](auto& artist, int32_t more) {
    if (!isOfGroup(artist)) return false;
    for (auto code : {&artist.code32, &artist.group}) *code += more;
    return true;
  });
  Multiply<GroupData>([](auto& group, int32_t more) {
    group.code32 += more;
    return true;
  });
  // Both controls are opened over the new rows here. CardControl isn't; the OpenTables that
  // follows does that.
  ArtistControl::Open();
  GroupControl::Open();
}

void MeasureInventory() {
  auto rows = Rows();
  InventoryControl::CardItems cards;
  for (int64_t i = 0; i < owned; ++i) {
    // A large prime step scatters the player's cards over the table instead of taking its first
    // rows. With fewer than 5,000 rows some cards are owned more than once.
    auto& row = rows[size_t(i * 7919) % rows.size()];
    // Object numbers are unique. Level and grade move together, as both follow i % 5: card 7 has
    // score 7, level 3 and grade 2.
    cards.push_back(std::make_shared<CardItem>(Card{.objectID = 1'000'000 + i,
                                                    .score = int16_t(i % 99),
                                                    .level = int16_t(1 + i % 5),
                                                    .cardID = row->code32,
                                                    .grade = CardGrade(i % 5)}));
  }
  InventoryControl::AddCardList(cards);
  // Groups are opened after the cards are added, so that the decks are there to be counted and
  // measured.
  InventoryControl::OpenGroup();
  auto& decks = InventoryControl::GroupMap();
  Print(fmt::format("{} decks of {} cards", decks.size(), InventoryControl::CardMapCount()),
        Measure(&InventoryControl::OpenGroup));
  auto deck = InventoryControl::FindToGroupItem(1);
  Print("bonus of a deck", Measure([&] { deck->BonusCheck(deck->ThemeCode); }));
  Print("the list of groups", Measure([] { InventoryControl::UpdateDisplayGroupList(false); }));
  Print("all cards in their order", Measure([&] {
          // Sorting works in place, so each run takes an unsorted copy; otherwise later runs would
          // sort what is already in order. The copy is part of the time.
          auto sorted = cards;
          Sort(sorted, [](auto& l, auto& r) { return CompareBest(*l, *r); });
        }));
}

void MeasureLists() {
  using enum EXTRACT_TYPE;
  // One list for every query. The last of them asks for materials, and that result is what the
  // recommendation below works on, so the order of the queries matters.
  InventoryControl::CardItems list;
  auto card = InventoryControl::GetEquippedCard(1);
  for (auto [what, type] : {
           std::pair("the strip of all cards", All), {"of an artist", Artist  },
             {"of materials", Material}
  })
    Print(what, Measure([&] {
            ListCards(InventoryControl::CardMap(), {.type = type, .card = card.get(), .artistCode = 1}, list);
          }));
  Print("materials are recommended", Measure([&] { RecommendMaterials(list, 5, false, -1); }));
}

void MeasureBook() {
  std::vector<CardBookCardData> none;
  Print("an empty card book", Measure([&] { BookInfo book(true, none); }));
}

// The page of the group with the most cards.
void MeasureBookScreen(SignedInWalk& walk) {
  // Fills the shared information of the player's own book before the scene opens; the group list
  // is read from it further down.
  Ports::CardBookControl_ShareMyInfo();
  SceneControl::OpenScene(SCENE_TYPE::CardBook);
  walk.reach(SCENE_TYPE::CardBook);
  walk.tap("CardBookScene/groups");
  auto& groups = CardBookControl::SharedInfo->GroupList;
  // Subgroups count as 0, so one can't win over a group that has cards. The list must not be
  // empty, since the result is used as an index.
  auto cardsOf = [](auto& group) { return group->IsSubGroup() ? 0 : group->MyCardBookGradeInfo.cardCount; };
  auto largest = std::ranges::max_element(groups, {}, cardsOf) - groups.begin();
  // A page has eight cells. The group at index 19 takes 19 / 8 = 2 taps on the arrow and is then
  // cell 19 % 8 = 3.
  for (auto page = largest / 8; page > 0; --page) walk.tap("CardBookScene/arrowRightBtn");
  auto cell = fmt::format("CardBookScene/cells/{}", largest % 8);
  walk.tap(cell);  // its pictures are there from now on
  walk.tap("Popup_CardBook_Detail/btnX");
  using Clock = std::chrono::steady_clock;
  std::chrono::duration<double> longest{};  // of the frames
  walk.game.tap(cell);
  // Steps until the popup shows its favourite button and keeps the slowest frame, the one a player
  // would notice. The dump stands in the condition, outside the timed span.
  while (walk.game.dump("Popup_CardBook_Detail/favorite").empty()) {
    auto begin = Clock::now();
    walk.game.step();
    longest = std::max<std::chrono::duration<double>>(longest, Clock::now() - begin);
  }
  Print(fmt::format("opening a group of {} cards", cardsOf(groups[size_t(largest)])), longest.count());
  auto list = findFirst<CardBookDetailPopup>()->themes;
  double position = 0;
  Print("a frame while it scrolls", Measure([&] {
          // Moves on by 20 in each frame and starts again from the top once past the end. With a
          // content of 1,000 and 400 visible it gets to 620 and then goes back to 0.
          position = position > list->ContentSize() - list->VisibleSize() ? 0 : position + 20;
          list->SetScrollPosition(position);
          walk.game.step();
        }));
}

// Cards that are shown side by side, each with its own picture.
template <class View>
void MeasureInSight(SignedInWalk& walk, const char* fragment,
                    const std::function<typename View::Params(const CardControl::Data&)>& of) {
  constexpr size_t count = 1'000;
  double before = Megabytes();
  std::vector<Ref<Object>> cards;
  std::vector<Ref<View>> views;
  for (auto& row : Rows()) {
    // A table with fewer rows gives fewer cards; the printed line tells how many there were.
    if (cards.size() == count) break;
    cards.push_back(makeTree("fragments", fragment, "", {}));
    views.push_back(cards.back()->get<View>());
    views.back()->Refresh(of(*CardControl::Find(row->code32)));
  }
  // A texture of 60 or less in width doesn't count as the card's picture yet.
  auto isLoaded = [](auto& each) { return each->photo->texture && each->photo->texture->width > 60; };
  // Memory is read after this wait, so that it includes the pictures. If the time runs out, the
  // line is printed all the same, with a remark.
  bool areShown = walk.game.runUntil([&] { return std::ranges::all_of(views, isLoaded); }, 60);
  fmt::print("{:<34} {:9.1f} MB{}\n", fmt::format("{} cards in sight, {}", cards.size(), fragment),
             Megabytes() - before, areShown ? "" : ", not all with their picture");
  // Gone at once, so that they don't weigh on the next measurement.
  for (auto& card : cards) card->destroyNow();
}

// The pictures and the book are measured with the demo's own tables, as the copies are made only
// afterwards. The inventory and its lists then work on the multiplied ones.
Bench bench{"cards", [] {
              Headless game;
              SignedInWalk walk(game);
              walk.signIn();
              OpenTables();
              auto small = [](auto& row) { return ViewControl::SetCardSmall(row, CardGrade::C, 1, false); };
              MeasureInSight<CardSmallView>(walk, "card/small", small);
              auto large = [](auto& row) { return ViewControl::SetCardLarge(row, CardGrade::C, 1); };
              MeasureInSight<CardLargeView>(walk, "card/large", large);
              MeasureBook();
              MeasureBookScreen(walk);
              MultiplyGroups();
              OpenTables();
              MeasureInventory();
              MeasureLists();
              UserControl::Close();
            }};

}  // namespace
