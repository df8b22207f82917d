#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

std::vector<std::string> record;

class Stage : public Component {
 public:
  std::string next;
  void whenCreated() override { record.push_back(object()->name + " begins"); }
  void whenDestroyed() override { record.push_back(object()->name + " ends"); }
  void eachFrame() override {
    if (next.empty()) return;
    Scenes::loadNow(std::exchange(next, ""));
    record.push_back("its hook goes on");
  }
  FIELDS(Stage, Component, next)
};
COMPONENT(Stage)
Layouts::For<Stage> undrawn{"scenes/Undrawn"};

}  // namespace

TEST(Scenes, replaceAndAdd) {
  ResourceFiles files{
      {"scenes/One.layout", "Anything Stage"},
      {"scenes/Two.layout", "Two Stage"     }
  };
  Headless game;
  record.clear();
  auto kept = Object::create("Kept");
  kept->keepAcrossScenes();

  auto one = Scenes::load("One");
  EXPECT_FALSE(one->done());
  game.step();
  ASSERT_TRUE(one->done());
  EXPECT_EQ(one->progress(), 1);
  EXPECT_EQ(Object::findRoot("One"), one->root);  // the root has the scene's name, whatever its file calls it

  auto two = Scenes::load("Two", true), undrawn = Scenes::load("Undrawn", true);
  game.step();
  EXPECT_TRUE(one->root && two->root && undrawn->root);
  auto again = Scenes::load("One");
  game.step();
  EXPECT_TRUE(kept && again->root);
  EXPECT_FALSE(one->root || two->root || undrawn->root);
  EXPECT_EQ(record, (std::vector<std::string>{"One begins", "Two begins", "Undrawn begins", "One ends", "Two ends",
                                              "Undrawn ends", "One begins"}));
}

TEST(Scenes, missing) {
  ResourceFiles files{};
  Headless game;
  auto load = Scenes::load("None");
  EXPECT_TRUE(game.runUntil([&] { return load->done(); }, 1));  // who waits for it isn't left waiting
  EXPECT_FALSE(load->root);
  EXPECT_EQ(game.errors(), std::vector<std::string>{"there is no scene None"});
}

TEST(Scenes, loadFromAHookOfTheOldOne) {
  ResourceFiles files{
      {"scenes/One.layout", "One Stage next=Two"},
      {"scenes/Two.layout", "Two Stage"         }
  };
  Headless game;
  record.clear();
  Scenes::loadNow("One");
  game.run(0.1);
  EXPECT_TRUE(Object::findRoot("Two"));
  EXPECT_FALSE(Object::findRoot("One"));
  EXPECT_EQ(record, (std::vector<std::string>{"One begins", "One ends", "Two begins", "its hook goes on"}));
  EXPECT_TRUE(game.errors().empty());
}
