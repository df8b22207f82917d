/*
 * Checks which pictures a culler leaves active as they enter and leave its rectangle. Shown fills
 * a culler with numbered pictures, lets one frame pass and joins the names of the active ones, so
 * an expected "024" stands for entries 0, 2 and 4. The second test keeps one culler throughout,
 * and its steps build on the state left by those before.
 */
#include "ui/list/rect_culling.h"

#include "tests/support/allocations.h"
#include "tests/support/picture.h"

namespace {

Ref<RectCulling> MakeCuller(Vec2 size) {
  auto culler = Object::create("Culler", {}, true)->add<RectCulling>();
  culler->cullRectTrans = picture("View", {}, size);
  return culler;
}

// Of these pictures, 20 units large, the ones that are shown.
std::string Shown(Headless& game, Ref<RectCulling> culler, std::vector<Vec2> places) {
  culler->Clear();
  for (size_t i = 0; i < places.size(); ++i) culler->Add(picture(fmt::format("{}", i), places[i], {20, 20}));
  game.step();
  std::string shown;
  for (auto& data : culler->list)
    if (data.IsActivate()) shown += data.target->name;
  return shown;
}

}  // namespace

// A picture reaches 10 units from its centre and the fixed view 50, so they overlap while the
// centres are less than 60 apart on both axes: 59.9 is shown, 60 only touches and is hidden. The
// double height leaves the top at 50 and puts the bottom at -150, so -159 is shown and -161 is
// not.
TEST(RectCulling, rectangles) {
  struct Case {
    int width, height;
    RectCulling::TYPE type;
    std::vector<Vec2> places;
    std::string shown;
  } cases[] = {
      {1136, 640,  RectCulling::Fixed,  {{0, 0}, {60, 0}, {59.9, 0}, {0, -60}, {-59, 59}},          "024"},
      // Twice as wide, and centred.
      {1280, 640,  RectCulling::Expand, {{109, 0}, {-109, 0}, {111, 0}, {0, 59}, {0, 61}},          "013"},
      // Twice as high: all of it below.
      {640,  1280, RectCulling::Expand, {{59, 0}, {61, 0}, {0, 59}, {0, 61}, {0, -159}, {0, -161}}, "024"},
  };
  for (auto& c : cases) {
    Headless game;
    game.setScreen(c.width, c.height);
    game.step();
    auto culler = MakeCuller({100, 100});
    culler->SetType(c.type);
    EXPECT_EQ(Shown(game, culler, c.places), c.shown) << c.width;
  }
}

TEST(RectCulling, whoTakesPart) {
  Headless game;
  auto culler = MakeCuller({100, 100});
  EXPECT_EQ(Shown(game, culler,
                  {
                      {0,   0},
                      {0,   0},
                      {0,   0},
                      {900, 0}
  }),
            "012");
  auto at = [&](int index) { return culler->GetAt(index)->target; };

  // A build hides some, and shows others anew.
  at(1)->setActive(false);
  at(3)->setActive(true);
  culler->UpdateEnables();
  game.step();
  EXPECT_FALSE(at(1)->activeSelf());
  EXPECT_FALSE(at(3)->activeSelf());
  at(3)->setAnchoredPosition({});
  game.step();
  EXPECT_TRUE(at(3)->activeSelf());

  // From here the culler still measures but leaves the active flag alone: entry 0 is out of view
  // and stays active, while its rect moves to 900 - 10 and 30 - 10.
  culler->isScriptable = true;
  at(0)->setAnchoredPosition({900, 30});
  at(2)->destroyNow();
  game.step();
  EXPECT_TRUE(at(0)->activeSelf());
  EXPECT_EQ(culler->Find(at(0))->rect, Rect(890, 20, 20, 20));

  culler->SetEnableAndActivateAll(true);
  EXPECT_TRUE(at(1)->activeSelf());
  // The destroyed entry 2 keeps its place, so the one after it is still number 3.
  EXPECT_EQ(culler->IndexOf(at(3)), 3);
  EXPECT_FALSE(culler->Contains(culler->object()));
  EXPECT_EQ(culler->Find(culler->object()), nullptr);
  EXPECT_EQ(culler->GetAt(4), nullptr);

  // Another size counts from the next time the culler is enabled.
  at(0)->setSizeDelta({40, 40});
  game.step();
  EXPECT_EQ(culler->GetAt(0)->rect.width, 20);
  culler->setEnabled(false);
  culler->setEnabled(true);
  game.step();
  EXPECT_EQ(culler->GetAt(0)->rect, Rect(880, 10, 40, 40));

  auto before = allocations();
  for (int i = 0; i < 1000; ++i) game.step();
  EXPECT_EQ(allocations() - before, 0);
}
