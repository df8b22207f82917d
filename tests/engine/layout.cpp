#include "tests/support/picture.h"
#include "tests/support/test.h"

namespace {

// Lower left corner and size of each active child, from the middle of the screen.
std::vector<Rect> places(const Object& parent) {
  std::vector<Rect> all;
  for (auto& child : parent.children()) {
    Rect own = child->rect();
    Vec3 corner = parent.toLocal().point(child->toWorld().point({own.x, own.y}));
    if (child->activeSelf()) all.push_back({std::round(corner.x), std::round(corner.y), own.width, own.height});
  }
  return all;
}

std::string texts(const std::vector<Rect>& rects) {
  std::string all;
  for (auto& r : rects) all += fmt::format("{},{} {}x{}\n", r.x, r.y, r.width, r.height);
  return all;
}

}  // namespace

TEST(Layout, groupsPlaceTheirActiveChildren) {
  using G = LayoutGroup;
  struct Case {
    const char* what;
    G::Kind kind;
    Label::Align align;
    bool stretch;
    int columns;
    std::vector<Rect> expected;  // of children 40x20, 60x30 and 20x20 in a group of 200x100
  } cases[] = {
      {"column from the top",
       G::Column,
       Label::UpperLeft,
       false, 0,
       {{-95, 20, 40, 20}, {-95, -15, 60, 30}, {-95, -40, 20, 20}}},
      {"column in the middle",
       G::Column,
       Label::MiddleCenter,
       false, 0,
       {{-20, 20, 40, 20}, {-30, -15, 60, 30}, {-10, -40, 20, 20}}},
      {"row from the right",
       G::Row,
       Label::LowerRight,
       false, 0,
       {{-35, -40, 40, 20}, {10, -40, 60, 30}, {75, -40, 20, 20}} },
      {"row that fills",
       G::Row,
       Label::UpperLeft,
       true,  0,
       {{-95, -40, 40, 80}, {-50, -40, 60, 80}, {15, -40, 20, 80}}},
      {"grid of two columns",
       G::Grid,
       Label::UpperLeft,
       false, 2,
       {{-95, 20, 40, 20}, {-50, 20, 40, 20}, {-95, -5, 40, 20}}  },
      {"grid as wide as it is",
       G::Grid,
       Label::UpperLeft,
       false, 0,
       {{-95, 20, 40, 20}, {-50, 20, 40, 20}, {-5, 20, 40, 20}}   },
  };
  for (auto& c : cases) {
    Headless game;
    auto parent = picture("group", {}, {200, 100});
    auto group = parent->add<LayoutGroup>();
    group->kind = c.kind, group->align = c.align, group->stretch = c.stretch, group->columns = c.columns;
    group->spacing = {5, 5}, group->padding = {5, 10, 5, 10};
    picture("a", {}, {40, 20}, parent);
    picture("off", {}, {500, 500}, parent)->setActive(false);
    picture("b", {}, {60, 30}, parent);
    picture("c", {}, {20, 20}, parent);
    game.step();
    EXPECT_EQ(texts(places(*parent)), texts(c.expected)) << c.what;
  }
}

// A menu entry: a frame around a text, in a column that is as high as its entries.
TEST(Layout, fittersFollowTheirContents) {
  Headless game;
  auto menu = picture("menu", {}, {300, 10});
  menu->add<LayoutGroup>()->stretch = true;
  menu->add<ContentFitter>();
  std::vector<Ref<Label>> entries;
  for (int i = 0; i < 3; ++i) {
    auto entry = Object::create("entry", menu, true);
    entries.push_back(entry->add<Label>());
    entries.back()->text = "One line";
    entry->add<ContentFitter>();
  }
  game.step();
  double line = entries[0]->object()->rect().height;
  EXPECT_GT(line, 20);
  EXPECT_DOUBLE_EQ(menu->rect().height, 3 * line);

  entries[1]->text = "Two\nlines";
  game.step();
  EXPECT_DOUBLE_EQ(entries[1]->object()->rect().height, 2 * line);
  EXPECT_DOUBLE_EQ(menu->rect().height, 4 * line);

  entries[0]->object()->setActive(false);
  rebuildLayout(entries[1]->object());  // now, with the fitters above it
  EXPECT_DOUBLE_EQ(menu->rect().height, 3 * line);
}

TEST(Layout, hiddenChildKeepsItsPlaceForLater) {
  Headless game;
  auto column = picture("column", {}, {100, 100});
  column->add<LayoutGroup>();
  picture("a", {}, {100, 20}, column);
  auto b = picture("b", {}, {100, 20}, column);
  game.step();
  double shown = b->anchoredPosition().y;
  b->setAnchoredPosition({b->anchoredPosition().x, shown + 1100000});
  picture("c", {}, {100, 20}, column)->setSiblingIndex(0);
  game.step();
  EXPECT_NEAR(b->anchoredPosition().y, shown - 20 + 1100000, 1e-6);
}
