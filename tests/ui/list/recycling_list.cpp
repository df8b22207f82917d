/*
 * Holds a recycling list to what a list with a cell for every row would show, while it makes and
 * asks for as few cells as it can. Rows is the source: the list asks it for a count, sizes and
 * cells, and it answers with cells taken from the asking list and logs the questions for counts
 * and cells. Model works out the visible rows by arithmetic and Reality measures the cells in the
 * scene, so the two can be compared. MakeRows loads nothing; a test sets sizes, spacing and
 * padding first and then calls Reload.
 */
#include "ui/list/recycling_list.h"

#include <random>

#include "tests/support/allocations.h"
#include "tests/support/picture.h"

namespace {

class RowCell : public ListCell {
 public:
  int made = 0;  // how many there were before it
  int refreshed = 0;
  void whenCreated() override {
    Super::whenCreated();
    made = count++;
  }
  void RefreshCellView() override { ++refreshed; }
  // Shared by the cells of all lists; MakeRows sets it back to 0, so a test counts only what was
  // made since.
  static inline int count = 0;
  FIELDS(RowCell, ListCell)
};
COMPONENT(RowCell)

// A list of 300 × 400 in the middle of the screen, and its rows.
class Rows : public ManagedComponent, public ListSource {
 public:
  std::vector<double> sizes;
  Ref<RowCell> plain, other;  // templates
  Ref<RecyclingList> list;
  std::set<int> missing, others;       // rows without a cell, and of the other kind
  std::function<void(int)> whenAsked;  // for a cell
  std::vector<std::string> asked;      // what the list wanted to know since the last look

  int GetNumberOfCells(RecyclingList&) override {
    asked.push_back("count");
    return int(sizes.size());
  }
  double GetCellViewSize(RecyclingList&, int dataIndex) override { return sizes[size_t(dataIndex)]; }
  // The cell comes from the list that asks, not from the list field, so a clone can share this
  // source. whenAsked runs before the lookup, so it can change the rows or throw while the list is
  // in the middle of loading.
  Ref<ListCell> GetCellView(RecyclingList& from, int dataIndex, int) override {
    asked.push_back(fmt::format("{}", dataIndex));
    if (whenAsked) whenAsked(dataIndex);
    if (missing.contains(dataIndex)) return {};
    return from.TakeCell(others.contains(dataIndex) ? other : plain);
  }
  std::string Asked() { return fmt::format("{}", fmt::join(std::exchange(asked, {}), " ")); }
  FIELDS(Rows, ManagedComponent)
};
COMPONENT(Rows)

// A popup that nobody has drawn yet. It fills its list before that one is created itself.
class SongsPopup : public ManagedComponent, public ListSource {
 public:
  Ref<RecyclingList> scroller;
  Ref<RowCell> cellView;
  void whenCreated() override {
    Super::whenCreated();
    scroller->source = this;
    scroller->Reload();
  }
  int GetNumberOfCells(RecyclingList&) override { return 100; }
  double GetCellViewSize(RecyclingList&, int) override { return 20; }
  Ref<ListCell> GetCellView(RecyclingList& list, int, int) override { return list.TakeCell(cellView); }
  FIELDS(SongsPopup, ManagedComponent, scroller, cellView)
};
COMPONENT(SongsPopup)
Layouts::For<SongsPopup> songs{"Songs"};

constexpr Vec2 view{300, 400};

Ref<RowCell> MakeTemplate(std::string_view name) {
  auto object = picture(name, {}, {280, 10});
  object->setActive(false);
  return object->add<RowCell>();
}

Ref<Rows> MakeRows(int count, double size, bool isAcross = false) {
  auto object = picture("Rows", {}, view);
  auto rows = object->add<Rows>();
  object->add<Mask>();
  auto scroll = object->add<ScrollView>();
  scroll->horizontal = isAcross;
  scroll->vertical = !isAcross;
  rows->list = object->add<RecyclingList>();
  rows->list->source = rows.get();
  rows->sizes.assign(size_t(count), size);
  rows->plain = MakeTemplate("Plain");
  rows->other = MakeTemplate("Other");
  RowCell::count = 0;
  return rows;
}

// The first and last child of Container are not cells and are left out; without both of them the
// range would be invalid.
std::vector<Ref<Object>> CellsOf(Ref<RecyclingList> list) {
  auto children = list->object()->find("Container")->children();
  return {children.begin() + 1, children.end() - 1};
}

std::string Names(Ref<RecyclingList> list) {
  std::string names;
  for (auto& cell : CellsOf(list)) names += (names.empty() ? "" : " ") + cell->name;
  return names;
}

struct Shown {
  std::string name;
  double from, to;  // in the view
  bool operator==(const Shown& o) const {
    return name == o.name && std::abs(from - o.from) < 0.001 && std::abs(to - o.to) < 0.001;
  }
  friend void PrintTo(const Shown& s, std::ostream* out) { *out << fmt::format("{} {}..{}", s.name, s.from, s.to); }
};

// What a list that keeps all of its rows would show.
std::vector<Shown> Model(const Rows& rows) {
  // Counts downwards from the top edge of the view. With 20 of padding, 6 of spacing and position
  // 0, a first row 70 high spans 20 to 90 and the next starts at 96. Rows that reach into the view
  // by 0.01 or less are left out. Position and view size are the list's own, so a wrong one shows
  // only when the result is compared with Reality.
  std::vector<Shown> shown;
  auto& list = *rows.list;
  double at = list.padding.top - list.ScrollPosition();
  for (size_t i = 0; i < rows.sizes.size(); at += rows.sizes[i++] + list.spacing)
    if (at + rows.sizes[i] > 0.01 && at < list.VisibleSize() - 0.01)
      shown.push_back({fmt::format("{}", i), at, at + rows.sizes[i]});
  return shown;
}

// Takes the corners of a cell through world space into the space of the list and measures down
// from its top edge, since y grows upwards while Model counts downwards. It also checks that a
// reused cell carries the name and index of its present row.
std::vector<Shown> Reality(const Rows& rows) {
  std::vector<Shown> shown;
  double top = rows.list->object()->rect().yMax();
  for (auto& cell : CellsOf(rows.list)) {
    auto corner = [&](double y) { return rows.list->object()->toLocal().point(cell->toWorld().point({0, y})).y; };
    shown.push_back({cell->name, top - corner(cell->rect().yMax()), top - corner(cell->rect().yMin())});
    EXPECT_EQ(cell->name, fmt::format("{}", cell->get<ListCell>()->dataIndex));
  }
  return shown;
}

}  // namespace

TEST(RecyclingList, showsWhatAWholeListWouldShow) {
  Headless game;
  auto rows = MakeRows(1000, 0);
  auto& list = *rows->list;
  // A fixed seed repeats the same steps on each run, so the step named in a failure can be reached
  // again. Another standard library may draw other values from the distribution.
  std::mt19937 random(7);
  auto some = [&](int least, int most) { return std::uniform_int_distribution(least, most)(random); };
  list.spacing = 6;
  list.padding = {.top = 20, .bottom = 30};
  for (auto& size : rows->sizes) size = some(20, 180);
  list.Reload();
  size_t most = 0;  // visible at once
  auto cells = [&] { return list.object()->allInChildren<RowCell>(true).size(); };
  for (int step = 0; step < 400; ++step) {
    switch (some(0, 9)) {
      case 0:
        // Either a full list or 0 to 9 rows, so that empty lists and lists shorter than the view
        // occur too.
        rows->sizes.resize(size_t(some(0, 1) ? 1000 : some(0, 9)), 70);
        list.Reload(some(0, 4) / 4.0);
        break;
      case 1:
        list.object()->setSizeDelta({300, double(some(1, 10) * 60)});
        break;
      case 2:
        list.JumpTo(some(-5, 1005), list.pageSettings, some(0, 1) * 0.2);
        break;
      case 3:
        list.SetScrollPosition(some(-500, 90'000));
        break;
      case 4:
        game.drag(screenMiddle, screenMiddle + Vec2{0, double(some(-300, 300))}, some(1, 5) / 20.0);
        break;
      default:
        break;
    }
    game.step();
    ASSERT_EQ(Reality(*rows), Model(*rows)) << "step " << step;
    most = std::max(most, Model(*rows).size());
    // Spares that are switched off count as well: at most one cell more than the busiest frame so
    // far has needed.
    ASSERT_LE(cells(), most + 1);
    ASSERT_EQ(list.FirstVisible(), Model(*rows).empty() ? -1 : std::stoi(Model(*rows).front().name));
    ASSERT_EQ(list.LastVisible(), Model(*rows).empty() ? -1 : std::stoi(Model(*rows).back().name));
  }
  game.run(5);
  EXPECT_LE(cells(), Model(*rows).size() + 1);
  EXPECT_TRUE(game.errors().empty());
}

TEST(RecyclingList, asksForNoMoreThanItMust) {
  Headless game;
  auto rows = MakeRows(100, 100);
  auto& list = *rows->list;
  rows->others = {4, 5};
  game.step();
  EXPECT_EQ(rows->Asked(), "");
  list.Reload();
  // Four rows of 100 fill the view of 400 exactly; row 4 would only touch its edge and is not
  // asked for.
  EXPECT_EQ(rows->Asked(), "count 0 1 2 3");
  EXPECT_EQ(list.GetScrollView()->content->rect().height, 10'000);

  list.SetScrollPosition(50);
  EXPECT_EQ(rows->Asked(), "4");
  list.SetScrollPosition(0);
  EXPECT_EQ(rows->Asked(), "");
  list.SetScrollPosition(250);
  EXPECT_EQ(rows->Asked(), "4 5 6");  // 4 waited as a spare, and 6 came from the top
  // Four plain cells for rows 0 to 3 and two of the other kind for 4 and 5. Row 6 takes over a
  // plain one, as a cell is reused only for its own template.
  EXPECT_EQ(RowCell::count, 6);
  EXPECT_EQ(Names(rows->list), "2 3 4 5 6");

  list.RefreshVisible();
  EXPECT_EQ(rows->Asked(), "");
  for (auto& cell : CellsOf(rows->list)) EXPECT_EQ(cell->get<RowCell>()->refreshed, 1);

  rows->missing = {3};
  // 0.01 of the 9,600 that can be scrolled is 96, so the last 4 units of row 0 still show. Row 3
  // gets no cell but keeps its room, otherwise row 5 would move into view.
  list.Reload(0.01);
  EXPECT_EQ(Names(rows->list), "0 1 2 4");
  EXPECT_EQ(list.LastVisible(), 4);

  list.DiscardCells();
  EXPECT_EQ(list.object()->allInChildren<RowCell>(true).size(), 0u);
  EXPECT_EQ(std::tuple(list.FirstVisible(), list.LastVisible(), list.Count()), std::tuple(-1, -1, 0));
  list.Reload(1);
  EXPECT_EQ(Names(rows->list), "96 97 98 99");
  EXPECT_EQ(list.ScrollPosition(), 9'600);
}

// A short list is centred by its padding; a position outlives its scene.
TEST(RecyclingList, paddingAndRestoredPosition) {
  Headless game;
  auto rows = MakeRows(2, 80, true);
  auto& list = *rows->list;
  list.padding = {.left = 70, .right = 70, .top = 30, .bottom = 10};
  list.Reload(1);
  EXPECT_EQ(list.ContentSize(), 300);
  // The cell's middle is 70 + 40 = 110 from the left, 40 short of the middle of 300. In height,
  // the 360 between the paddings have their middle 210 below the top, 10 under that of the view.
  EXPECT_EQ(CellsOf(rows->list)[0]->position(), Vec3(-40, -10));

  rows->sizes.assign(1000, 80);
  list.Reload();
  // This is 1,035, 5 units into row 12. The tap and the wider view must leave that place alone;
  // with 600 units in sight the view then ends at 1,635, inside row 19.
  list.SetScrollPosition(70 + 12 * 80 + 5);
  game.step();
  game.tap("Rows/Container/13");
  EXPECT_EQ(list.FirstVisible(), 12);
  list.object()->setSizeDelta({600, 400});
  game.step();
  EXPECT_EQ(std::pair(list.FirstVisible(), list.LastVisible()), std::pair(12, 19));
}

TEST(RecyclingList, worksWithoutALayout) {
  Headless game;
  auto popup = Layouts::make("Songs")->get<SongsPopup>();
  EXPECT_TRUE(Names(popup->scroller).starts_with("0 1"));
  popup->scroller->JumpTo(50, {}, 0.1);
  game.run(0.2);
  EXPECT_EQ(popup->scroller->FirstVisible(), 50);
  EXPECT_TRUE(game.errors().empty());
}

TEST(RecyclingList, aCloneHasCellsOfItsOwn) {
  Headless game;
  auto rows = MakeRows(20, 100);
  rows->list->Reload(0.5);
  auto clone = rows->list->object()->clone()->get<RecyclingList>();
  game.step();
  // The clone brings no cells along and stays empty until it has a source and is loaded.
  EXPECT_EQ(Names(clone), "");
  clone->source = rows.get();
  clone->Reload();
  EXPECT_EQ(Names(clone), "0 1 2 3");
  EXPECT_EQ(Names(rows->list), "8 9 10 11");
}

TEST(RecyclingList, jumps) {
  Headless game;
  auto rows = MakeRows(50, 90);
  auto& list = *rows->list;
  list.spacing = 10;
  list.Reload();
  // Row 10 starts at 10 × (90 + 10) = 1000. A spot in the row, point, is brought to a spot in the
  // view, offset: 1000 + 45 - 200 = 845. Counting the spacing widens the row by half of it on
  // either side, to 995 and 1095, which leaves its middle alone but moves its end: 1095 - 400 =
  // 695. Targets outside 0 to 4590 end at the nearer limit.
  struct Case {
    int index;
    RecyclingList::Settings to;
    double position;
  } cases[] = {
      {10,  {},                                                  1000      },
      {10,  {.offset = 0.5, .point = 0.5},                       845       },
      {10,  {.offset = 0.5, .point = 0.5, .countSpacing = true}, 845       },
      {10,  {.offset = 1, .point = 1, .countSpacing = true},     695       },
      {0,   {.offset = 0.5, .point = 0.5},                       0         },
      {-3,  {},                                                  0         },
      {900, {},                                                  4990 - 400},
  };
  for (auto& c : cases)
    for (double time : {0.0, 0.25}) {
      int done = 0;
      list.SetScrollPosition(2000);
      list.JumpTo(c.index, c.to, time, [&] { ++done; });
      EXPECT_EQ(done, time == 0);
      game.run(0.4);
      EXPECT_EQ(list.ScrollPosition(), c.position) << c.index;
      EXPECT_EQ(done, 1);
    }
}

TEST(RecyclingList, everyJumpIsDoneOnce) {
  Headless game;
  auto rows = MakeRows(50, 100);
  auto& list = *rows->list;
  list.Reload();
  game.step();
  std::string told;
  auto jump = [&](char name) {
    list.JumpTo(20, {}, 1, [&told, name] { told += name; });
    game.run(0.1);
  };
  // Starting the second jump ends the first, which is reported at that moment; the Reload below
  // does the same to the second.
  jump('a');
  jump('b');
  EXPECT_EQ(told, "a");
  list.Reload();
  EXPECT_EQ(told, "ab");
  jump('c');
  // A finger that only rests does not report the jump as done. Moving it by 50 starts a drag, and
  // that ends the jump.
  game.touch(0, TouchPhase::Began, screenMiddle);
  game.step();
  EXPECT_TRUE(list.IsPressed());
  EXPECT_EQ(told, "ab");
  game.touch(0, TouchPhase::Moved, screenMiddle + Vec2{0, 50});
  game.step();
  EXPECT_EQ(told, "abc");
  double held = list.ScrollPosition();
  game.run(0.2);
  EXPECT_EQ(list.ScrollPosition(), held);
  game.touch(0, TouchPhase::Ended, screenMiddle + Vec2{0, 50});
  game.step();
  EXPECT_FALSE(list.IsPressed());
  jump('d');
  list.setEnabled(false);  // it waits
  game.run(2);
  EXPECT_EQ(told, "abc");
  list.setEnabled(true);
  game.run(1);
  EXPECT_EQ(told, "abcd");
  jump('e');
  rows->object()->destroy();
  game.run(2);
  EXPECT_EQ(told, "abcd");
}

// A banner of pages, each as wide as the view.
TEST(RecyclingList, snapsAfterADrag) {
  // A slow drag goes to the nearest page, so 100 of 300 falls back and 200 moves on. A quick one
  // carries further: 60 in a tenth of a second is enough for page 1, 280 for page 2, and 60 the
  // other way wraps from page 0 to 4.
  struct Case {
    double way, seconds;
    int page;
  } cases[] = {
      {-100, 1,   0},
      {-200, 1,   1},
      {-60,  0.1, 1},
      {-280, 0.1, 2},
      {60,   0.1, 4},
  };
  for (auto& c : cases) {
    Headless game;
    auto rows = MakeRows(5, 300, true);
    auto& list = *rows->list;
    list.loop = list.snapping = true;
    std::vector<int> snapped;
    list.snapped = [&](RecyclingList&, int, int dataIndex) { snapped.push_back(dataIndex); };
    list.Reload();
    game.step();
    game.drag(screenMiddle, screenMiddle + Vec2{c.way, 0}, c.seconds);
    game.run(1);
    EXPECT_EQ(snapped, std::vector{c.page}) << c.way;
    // A single name means that the page sits exactly, as a neighbour would show otherwise.
    EXPECT_EQ(Names(rows->list), fmt::format("{}", c.page));
    list.JumpTo(3, list.pageSettings, 0.1);
    game.run(1);
    EXPECT_EQ(snapped.size(), 1u);
  }
}

TEST(RecyclingList, endless) {
  Headless game;
  auto rows = MakeRows(4, 100, true);
  auto& list = *rows->list;
  list.loop = true;
  list.Reload();
  EXPECT_EQ(Names(rows->list), "0 1 2");
  list.SetScrollPosition(-50);
  EXPECT_EQ(Names(rows->list), "3 0 1 2");
  // A round is 400 long, so -50 becomes 350. The view then runs across the seam, and the first
  // visible index is larger than the last.
  EXPECT_EQ(std::pair(list.FirstVisible(), list.LastVisible()), std::pair(3, 2));
  EXPECT_EQ(list.ScrollPosition(), 350);
  rows->Asked();

  struct Case {
    RecyclingList::Direction direction;
    std::string passed;  // first visible cells on the way from 0 to 3
  } cases[] = {
      {RecyclingList::Nearest,  "3"      },
      {RecyclingList::Previous, "3"      },
      {RecyclingList::Next,     "0 1 2 3"},
  };
  // Row 3 is 300 ahead of the start but only 100 behind it, so the nearest way leads backwards and
  // row 3 comes first at once.
  for (auto& c : cases) {
    list.SetScrollPosition(0);
    list.JumpTo(3, {.ease = Ease::Linear}, 1, {}, c.direction);
    std::vector<int> passed;
    for (int i = 0; i < 70; ++i) {
      game.step();
      if (passed.empty() || passed.back() != list.FirstVisible()) passed.push_back(list.FirstVisible());
    }
    EXPECT_EQ(fmt::format("{}", fmt::join(passed, " ")), c.passed);
  }

  // For ever, with few cells.
  int made = RowCell::count;
  for (int i = 0; i < 2000; ++i) {
    list.SetScrollPosition(list.ScrollPosition() + 1.5);
    // Rows fit the 300 of the view exactly only at multiples of 100; otherwise a fourth is cut by
    // an edge. Steps of 1.5 are exact in binary, so the comparison with 0 can be exact too.
    ASSERT_EQ(CellsOf(rows->list).size(), std::fmod(list.ScrollPosition(), 100) == 0 ? 3u : 4u);
  }
  EXPECT_EQ(RowCell::count, made);

  rows->sizes = {100};  // shorter than the view
  list.Reload();
  EXPECT_EQ(Names(rows->list), "0 0 0");
  // Rows without length could not fill the view however often they were repeated, so the list has
  // to stay empty.
  rows->sizes = {0, 0};
  list.Reload();
  EXPECT_EQ(Names(rows->list), "");
}

// Whatever is asked of the list from inside one of its calls follows afterwards.
TEST(RecyclingList, calledFromInside) {
  Headless game;
  auto rows = MakeRows(50, 100);
  auto& list = *rows->list;
  rows->whenAsked = [&](int index) {
    if (index == 2 && rows->sizes[2] == 100) {
      rows->sizes[2] = 250;
      list.Reload();
    }
  };
  list.Reload();
  // The first load runs to its end before the second begins. With row 2 at 250, three rows are
  // then enough to fill the view.
  EXPECT_EQ(rows->Asked(), "count 0 1 2 3 count 0 1 2");
  list.JumpTo(10, {}, 0, [&] {
    list.Reload(0.5);
    EXPECT_EQ(Names(rows->list), "10 11 12 13");
  });
  // The Reload from the callback has run by now: half of 5,150 - 400 is 2,375, and row 22, pushed
  // down by the 150 that row 2 gained, starts at 2,350.
  EXPECT_EQ(list.FirstVisible(), 22);

  rows->whenAsked = [](int index) {
    if (index == 1) throw std::runtime_error("row 1 is lost");
  };
  EXPECT_THROW(list.Reload(), std::runtime_error);
  rows->whenAsked = {};
  // A load that ended in an exception must not leave the list busy, or this one would only be put
  // off.
  list.Reload();
  EXPECT_EQ(Names(rows->list), "0 1 2");
}

TEST(RecyclingList, allocatesNothingBetweenTwoCells) {
  Headless game;
  auto rows = MakeRows(4, 100'000);
  rows->list->Reload();
  rows->list->GetScrollView()->slowing = 1;
  rows->list->GetScrollView()->velocity = {0, 600};
  // The first second gets one-time allocations out of the way. Rows of 100,000 are far longer than
  // the distance covered, so no other row comes into view while allocations are counted.
  game.run(1);
  auto before = allocations();
  for (int i = 0; i < 500; ++i) game.step();
  for (int i = 0; i < 500; ++i) {
    rows->list->SetScrollPosition(rows->list->ScrollPosition() + 1.5);
    game.step();
  }
  EXPECT_EQ(allocations() - before, 0);
  EXPECT_GT(rows->list->ScrollPosition(), 5'000);
}
