#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

std::vector<std::string> record;
void note(std::string_view who, std::string_view what) { record.push_back(fmt::format("{} {}", who, what)); }

class Player : public Component {
 public:
  std::function<void()> atFirstFrame, atEachFrame;
  void whenFirstFrame() override {
    note(object()->name, "first");
    if (atFirstFrame) atFirstFrame();
  }
  void eachFrame() override {
    note(object()->name, "each");
    if (atEachFrame) std::exchange(atEachFrame, nullptr)();
  }
  void eachFrameLate() override { note(object()->name, "late"); }
  void beforeDraw() override { note(object()->name, "draw"); }
  void whenDestroyed() override { note(object()->name, "destroyed"); }
  Task Wait() {
    while (true) {
      co_await nextFrame();
      note(object()->name, "task");
      co_await endOfFrame();
      note(object()->name, "end");
    }
  }
  FIELDS(Player, Component, Wait)
};
COMPONENT(Player)

class Panel : public Component {  // comes after all players in eachFrameLate
 public:
  static constexpr int lateOrder = 100;
  void eachFrameLate() override { note(object()->name, "late"); }
  FIELDS(Panel, Component)
};
COMPONENT(Panel)

std::vector<std::string> take() { return std::exchange(record, {}); }
using Record = std::vector<std::string>;

}  // namespace

TEST(Frame, order) {
  Headless game;
  Object::create("panel")->add<Panel>();
  auto a = Object::create("a")->add<Player>();
  auto idle = Object::create("idle");
  idle->setActive(false);
  idle->add<Player>();
  auto b = Object::create("b")->add<Player>();
  a->startTask(a->Wait());
  App::runOnMain([] { note("another thread's", "call"); });

  game.step();
  EXPECT_EQ(take(), (Record{"another thread's call", "a first", "b first", "a each", "b each", "a task", "a late",
                            "b late", "panel late", "a draw", "b draw", "a end"}));

  // Whoever comes in the middle of a frame has its first frame before anything else.
  a->atEachFrame = [&] {
    Object::create("c")->add<Player>();
    idle->setActive(true);
    b->object()->destroy();
  };
  game.step();
  EXPECT_EQ(take(),
            (Record{"a each", "b each", "a task", "idle first", "c first", "a late", "idle late", "b late", "c late",
                    "panel late", "a draw", "idle draw", "b draw", "c draw", "a end", "b destroyed"}));
  game.step();
  EXPECT_EQ(take(), (Record{"a each", "idle each", "c each", "a task", "a late", "idle late", "c late", "panel late",
                            "a draw", "idle draw", "c draw", "a end"}));
}

TEST(Frame, time) {
  Headless game;
  constexpr int64_t hour = 3'600'000;
  EXPECT_EQ(Time::unixMs() % (24 * hour), 3 * hour) << "noon of the players, UTC+9";
  game.setDate(1'700'000'000'000);
  Time::setScale(0.5);
  for (int i = 0; i < 60; ++i) game.step();
  EXPECT_EQ(Time::microseconds(), 1'000'000);
  EXPECT_EQ(Time::unixMs(), 1'700'000'001'000);
  EXPECT_EQ(Time::frame(), 60);
  EXPECT_NEAR(Time::now(), 0.5, 1e-9);
  EXPECT_NEAR(Time::unscaledNow(), 1, 1e-9);
  EXPECT_NEAR(Time::delta(), Time::unscaledDelta() / 2, 1e-9);
}

namespace {

class Worker : public Component {
 public:
  double sum = 0;
  void eachFrame() override { sum += Time::delta(); }
  void eachFrameLate() override { object()->setLocalPosition({sum, 0}); }
  void beforeDraw() override { sum += object()->toWorld().at(0, 3) * 1e-9; }
  void Hear(double by) { sum += by; }
  Task Work() {
    while (true) {
      co_await nextFrame();
      co_await seconds(0.05);
      co_await until([this] { return sum > 0; });
      co_await endOfFrame();
      object()->send("Hear", 1.0);
    }
  }
  FIELDS(Worker, Component, sum, Hear)
};
COMPONENT(Worker)

}  // namespace

TEST(Frame, steadyOneAllocatesNothing) {
  Headless game;
  auto stage = Object::create("stage");
  for (int i = 0; i < 1000; ++i) {
    auto worker = Object::create("worker", stage, i % 2)->add<Worker>();
    worker->startTask(worker->Work());
  }
  game.run(0.5);
  auto before = allocations();
  for (int i = 0; i < 100; ++i) {
    // What a game does all the time: notes come and go.
    auto note = stage->children()[size_t(i)];
    note->setActive(false);
    note->setActive(true);
    game.step();
  }
  EXPECT_EQ(allocations() - before, 0);
}
