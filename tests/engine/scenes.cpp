/*
 * Loads scenes from layout files, and one from code, and checks when their objects come and go.
 * Components write their beginning and end into a shared record, which each test that compares it
 * clears first, so the order of hooks can be compared as a list. A load asked for with load
 * happens in a later step, while loadNow replaces the scene before it returns. The last test
 * changes scenes many times and compares what is left after a few rounds with what is left after
 * many.
 */
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

std::vector<std::string> record;

int tasks = 0;  // that have begun and not ended

class Busy : public Component {
 public:
  Task Work() {
    // The coroutine loops for good, so this local goes only when the coroutine itself is
    // destroyed. That makes the count show tasks left over from old scenes.
    struct Counted {
      Counted() { ++tasks; }
      ~Counted() { --tasks; }
    } counted;
    while (true) co_await nextFrame();
  }
  void whenCreated() override { startTask(Work()); }
  FIELDS(Busy, Component)
};
COMPONENT(Busy)

class Stage : public Component {
 public:
  std::string next;
  void whenCreated() override { record.push_back(object()->name + " begins"); }
  void whenDestroyed() override { record.push_back(object()->name + " ends"); }
  void eachFrame() override {
    if (next.empty()) return;
    // The name is taken out before the load begins, because the load ends this very component.
    // What follows in the hook touches only the global record and no member.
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

  // Asking for a scene does not build it yet; the next step does.
  auto one = Scenes::load("One");
  EXPECT_FALSE(one->done());
  game.step();
  ASSERT_TRUE(one->done());
  EXPECT_EQ(one->progress(), 1);
  EXPECT_EQ(Object::findRoot("One"), one->root);  // the root has the scene's name, whatever its file calls it

  // With true a scene joins those that are there. The later load of One without it replaces all
  // three, and only the object marked as kept stays.
  auto two = Scenes::load("Two", true), undrawn = Scenes::load("Undrawn", true);
  game.step();
  EXPECT_TRUE(one->root && two->root && undrawn->root);
  auto again = Scenes::load("One");
  game.step();
  EXPECT_TRUE(kept && again->root);
  EXPECT_FALSE(one->root || two->root || undrawn->root);
  // The old scenes end in the order they came, and all of them before the new one begins.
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
  // Two begins before loadNow returns, so the rest of the old hook is recorded last.
  EXPECT_EQ(record, (std::vector<std::string>{"One begins", "One ends", "Two begins", "its hook goes on"}));
  EXPECT_TRUE(game.errors().empty());
}

TEST(Scenes, changesLeaveNothingBehind) {
  // Two objects carry Busy, hence the two tasks expected at the end.
  ResourceFiles files{
      {"scenes/One.layout", "One Busy\n  A Image sprite=none Busy\n  B Animation clip=none\n"}
  };
  Headless game;
  auto change = [&](int times) {
    while (times--) {
      Scenes::load("One");
      game.step();
      Resources::unloadUnused();
    }
    // The slot that the next object gets: higher ones are taken.
    auto next = Object::create("Next");
    auto slot = next->slot();
    // Destroyed at once, so that the probe itself takes no slot in the next measurement.
    next->destroyNow();
    return std::tuple(slot, tasks, Resources::loaded<Texture>().size(), Resources::loaded<Sprite>().size());
  };
  // The first three rounds give the level that a hundred more must not raise.
  auto after3 = change(3);
  EXPECT_EQ(change(100), after3);
  EXPECT_EQ(tasks, 2);
}
