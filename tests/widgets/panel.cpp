#include <random>

#include "tests/widgets/stage.h"
#include "widgets/ui_panel.h"

namespace {

std::vector<std::string> DrawnNames() {  // by their place in the atlas
  std::vector<std::string> names;
  for (auto& quad : Drawn()) names.push_back(fmt::format("s{}", quad.u / 250));
  return names;
}

int DrawCalls() { return int(findAll<UIDrawCall>().size()); }

}  // namespace

TEST(Panel, drawsFartherWidgetsFirstThenByDepth) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto near = stage.AddSprite(panel, "s0", {0, 0, 0});
  auto above = stage.AddSprite(panel, "s1", {0, 0, 5});
  auto below = stage.AddSprite(panel, "s2", {0, 0, 5});
  near->depth = -10;
  above->depth = 1;
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (std::vector<std::string>{"s2", "s1", "s0"}));
  EXPECT_EQ(DrawCalls(), 1);

  below->depth = 2;
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (std::vector<std::string>{"s1", "s2", "s0"}));
  near->object()->setLocalPosition({0, 0, 9});
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (std::vector<std::string>{"s0", "s1", "s2"}));
}
