#include "tests/support/test.h"

namespace {

std::string record;
std::string take() { return std::exchange(record, ""); }

class Recorder : public Component {
 public:
  void note(std::string_view what) {
    record += fmt::format("{}{}.{}", record.empty() ? "" : " ", object()->name, what);
  }
  void whenCreated() override { note("created"); }
  void whenEnabled() override { note("enabled"); }
  void whenDisabled() override { note("disabled"); }
  void whenDestroyed() override { note("destroyed"); }
  FIELDS(Recorder, Component)
};
COMPONENT(Recorder)

// Does what a test gives it, in the hook that the test names.
class Meddler : public Component {
 public:
  inline static std::string hook;
  inline static std::function<void(Meddler&)> meddle;
  std::string note;
  void run(std::string_view now) {
    if (now == hook) meddle(*this);
  }
  void whenCreated() override { run("whenCreated"); }
  void whenEnabled() override { run("whenEnabled"); }
  void whenFirstFrame() override { run("whenFirstFrame"); }
  void eachFrame() override { run("eachFrame"); }
  void eachFrameLate() override { run("eachFrameLate"); }
  void beforeDraw() override { run("beforeDraw"); }
  void whenDisabled() override { run("whenDisabled"); }
  void whenDestroyed() override { run("whenDestroyed"); }
  FIELDS(Meddler, Component)
};
COMPONENT(Meddler)

struct Lifecycle : testing::Test {
  Lifecycle() { record = Meddler::hook = ""; }
};

Ref<Object> recorder(std::string_view name, Ref<Object> parent = {}) {
  auto object = Object::create(name, parent);
  object->add<Recorder>();
  return object;
}

}  // namespace

TEST_F(Lifecycle, hooksOfATree) {
  Headless game;
  auto stage = Object::create("stage"), shelf = Object::create("shelf");
  stage->setActive(false);
  auto a = recorder("a", stage), b = recorder("b", a), c = recorder("c", b);
  b->setActive(false);
  EXPECT_EQ(take(), "");

  stage->setActive(true);
  EXPECT_EQ(take(), "a.created a.enabled");
  b->get<Recorder>()->setEnabled(false);
  b->setActive(true);
  EXPECT_EQ(take(), "b.created c.created c.enabled");
  b->get<Recorder>()->setEnabled(true);
  EXPECT_EQ(take(), "b.enabled");

  shelf->setActive(false);
  b->setParent(shelf);
  EXPECT_EQ(take(), "b.disabled c.disabled");
  b->setParent(a);
  EXPECT_EQ(take(), "b.enabled c.enabled");

  recorder("d", shelf);  // never active: nobody hears of it
  shelf->destroyNow();
  EXPECT_EQ(take(), "");

  a->destroy();
  EXPECT_EQ(take(), "");
  EXPECT_TRUE(a);
  game.step();
  EXPECT_EQ(take(), "a.disabled b.disabled c.disabled a.destroyed b.destroyed c.destroyed");
  EXPECT_FALSE(a || b || c);
  EXPECT_TRUE(stage->children().empty());
}

TEST_F(Lifecycle, leavingTheTreeInTheFirstHook) {
  Headless game;
  auto scene = Object::create("scene"), away = Object::create("away", scene);
  scene->setActive(false);
  Meddler::hook = "whenCreated";
  Meddler::meddle = [](Meddler& m) { m.object()->keepAcrossScenes(); };
  away->add<Meddler>();
  away->add<Recorder>();
  recorder("below", away);
  scene->setActive(true);
  EXPECT_EQ(take(), "away.created below.created away.enabled below.enabled");
  EXPECT_FALSE(away->parent());
  Scenes::loadNow("None");
  EXPECT_TRUE(away && !scene);
}

TEST_F(Lifecycle, objectsAliveUntilTheirLastHook) {
  Headless game;
  auto top = Object::create("top");
  auto meddler = Object::create("meddler", top)->add<Meddler>();
  Ref<Object> born;
  Meddler::hook = "whenDestroyed";
  Meddler::meddle = [&](Meddler& m) {
    EXPECT_TRUE(top && meddler);
    EXPECT_FALSE(m.active());
    born = recorder("born", m.object());  // lies below a dying object, and dies with it
  };
  top->destroyNow();
  EXPECT_FALSE(top || meddler || born);
  EXPECT_EQ(take(), "");
  EXPECT_TRUE(game.errors().empty());
}

TEST_F(Lifecycle, hooksThatDestroyTheirObjectAndThrow) {
  for (std::string hook : {"whenCreated", "whenEnabled", "whenFirstFrame", "eachFrame", "eachFrameLate", "beforeDraw",
                           "whenDisabled", "whenDestroyed"}) {
    Headless game;
    auto top = Object::create("top");
    Meddler::hook = hook;
    Meddler::meddle = [&](Meddler& m) {
      top->destroyNow();
      m.note = "its memory is still there";
      throw std::runtime_error("gone");
    };
    auto object = Object::create("meddler", top);
    object->add<Meddler>();
    auto next = recorder("next");
    game.step();
    if (object) object->destroyNow();
    game.step();
    EXPECT_FALSE(object);
    EXPECT_FALSE(top);
    EXPECT_EQ(game.errors(), std::vector<std::string>{"gone in top/meddler: Meddler." + hook});
    EXPECT_TRUE(next);
  }
}
