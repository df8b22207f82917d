/*
 * Checks that a Ref to something destroyed is noticed instead of reaching whatever took its place,
 * and that such a use inside a component's hook is reported without stopping the frame for others.
 */
#include "tests/support/test.h"

namespace {

// It doesn't ask whether other is alive, so its hook throws once the object is gone.
class Careless : public Component {  // uses what may be gone
 public:
  Ref<Object> other;
  void eachFrame() override { other->setActive(true); }
  FIELDS(Careless, Component, other)
};
COMPONENT(Careless)

class Counter : public Component {
 public:
  int frames = 0;
  void eachFrame() override { ++frames; }
  FIELDS(Counter, Component, frames)
};
COMPONENT(Counter)

}  // namespace

TEST(Refs, whatTheyPointTo) {
  Headless game;
  auto live = Object::create("live"), destroyed = Object::create("destroyed");
  destroyed->destroyNow();
  auto before = Object::create("before");
  // Kept because the next object gets the same slot. A Ref must tell the two apart by more than
  // that, or before would come alive again as after.
  auto slot = before->slot();
  before->destroyNow();
  auto after = Object::create("after");
  EXPECT_EQ(after->slot(), slot);  // used again

  struct Case {
    Ref<Object> ref;
    bool alive;
    std::string_view message;
  } cases[] = {
      {{},        false, "use of an empty Ref"      },
      {live,      true,  ""                         },
      {destroyed, false, "use of a destroyed object"},
      {before,    false, "use of a destroyed object"},
      {after,     true,  ""                         },
  };
  for (auto& c : cases) {
    EXPECT_EQ(bool(c.ref), c.alive);
    EXPECT_EQ(c.ref == nullptr, !c.alive);
    std::string message;
    try {
      // Any use would do; a live object leaves the message empty.
      c.ref->path();
    } catch (const DeadRef& e) {
      message = e.what();
    }
    EXPECT_EQ(message, c.message);
  }
  EXPECT_EQ(destroyed, before);  // both are nothing
  EXPECT_NE(live, after);
}

TEST(Refs, deadUseInAHook) {
  Headless game;
  auto panel = Object::create("Panel");
  Object::create("Careless", panel)->add<Careless>()->other = Object::create("Gone");
  // Comes after Careless, so its count shows whether the frame went on past the error.
  auto next = Object::create("Next", panel)->add<Counter>();
  game.step();
  EXPECT_TRUE(game.errors().empty());

  Object::findRoot("Gone")->destroyNow();
  game.step();
  // Exactly one error, naming the object's path and the hook that failed.
  EXPECT_EQ(game.errors(), std::vector<std::string>{"use of a destroyed object in Panel/Careless: Careless.eachFrame"});
  EXPECT_EQ(next->frames, 2);
}
