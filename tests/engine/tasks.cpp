/*
 * Runs coroutines that belong to components and checks when they go on, how they end and what
 * becomes of their errors. The coroutines and their local variables leave words in one shared
 * record, which the tests take and empty, so one string shows both what ran and in which order it
 * was cleaned up. Starting a task runs it up to its first wait; after that the game's steps, an
 * answer or an error carry it on. Errors that no coroutine catches end up among the game's errors.
 */
#include "tests/support/test.h"

namespace {

std::string record;
// Empties the record as well, so each check sees only what came since the one before.
std::string take() { return std::exchange(record, ""); }
void note(std::string_view what) { record += fmt::format("{}{}", record.empty() ? "" : " ", what); }

struct Local {  // says when a coroutine's local variable goes
  std::string name;
  explicit Local(std::string name) : name(std::move(name)) {}
  // A copy would note its own end too, and the record would show one variable twice.
  Local(const Local&) = delete;
  ~Local() { note("~" + name); }
};

class Runner : public Component {
 public:
  // Set by the test once startTask has returned, so the task may use it only after its first wait.
  TaskHandle own;
  // Keeps the way to answer, so that a test can do it later or after the task has been stopped.
  std::function<void(int)> answer;

  // Taken by value, so the function lives in the coroutine and not in the caller's expression.
  Task Wait(std::function<TaskWait()> what) {
    co_await what();
    note("done");
  }
  Task Inner(bool fails) {
    Local inner("inner");
    co_await nextFrame();
    if (fails) throw std::runtime_error("inner failed");
    note("inner");
  }
  Task Outer(bool fails) {
    Local outer("outer");
    // The inner task's locals are gone before the outer one goes on, which gives "inner ~inner
    // outer ~outer".
    co_await Inner(fails);
    note("outer");
  }
  // Errors from an awaited task and from a condition both come out of the co_await, where they can
  // be caught like others.
  Task Catcher() {
    try {
      co_await Inner(true);
    } catch (const std::exception& e) {
      note(e.what());
    }
    try {
      co_await until([]() -> bool { throw std::runtime_error("condition failed"); });
    } catch (const std::exception& e) {
      note(e.what());
    }
  }
  Task StopItself() {
    Local local("local");
    co_await nextFrame();
    // Stopping itself does not cut the task off in the middle: it runs on to its next wait and is
    // destroyed there, so the last note is not reached.
    stop(own);
    note("goes on");
    co_await nextFrame();
    note("never");
  }
  Task DestroyItself() {
    Local local("local");
    co_await nextFrame();
    object()->destroyNow();
    note("goes on");
    // Thrown after the object is gone, yet it has to be reported with that object's name.
    throw std::runtime_error("afterwards");
  }
  Task Ask() {
    Local local("local");
    // Both answers come before the task has begun to wait. The first one counts, so this gives 1.
    int first = co_await answered<int>([](auto done) { done(1), done(2); });
    int second = co_await answered<int>([this](auto done) { answer = done; });
    note(fmt::format("{} {}", first, second));
  }
  FIELDS(Runner, Component)
};
COMPONENT(Runner)

Ref<Runner> runner() { return Object::create("runner")->add<Runner>(); }

}  // namespace

TEST(Tasks, waits) {
  struct Case {
    std::string_view name;
    std::function<TaskWait()> wait;
    int frames;  // of a tenth of a second, at half speed
  };
  int asked = 0;
  Case cases[] = {
      {"next frame",   [] { return nextFrame(); },                          1},
      {"no time",      [] { return seconds(0); },                           1},
      {"game time",    [] { return seconds(0.2); },                         4},
      {"real time",    [] { return realSeconds(0.2); },                     2},
      {"condition",    [&] { return until([&] { return ++asked == 3; }); }, 3},
      {"end of frame", [] { return endOfFrame(); },                         1},
  };
  for (auto& c : cases) {
    Headless game;
    // Each step of 0.1 is 0.05 of game time, so 0.2 seconds take four steps in game time and two
    // in real time. The condition is asked once a step and holds at the third.
    Time::setScale(0.5);
    game.step(0.1);
    auto r = runner();
    auto handle = r->startTask(r->Wait(c.wait));
    // The count stops at ten, so a wait that does not end fails the test instead of hanging it.
    int frames = 0;
    while (running(handle) && frames < 10) game.step(0.1), ++frames;
    EXPECT_EQ(frames, c.frames) << c.name;
    EXPECT_EQ(take(), "done") << c.name;
    EXPECT_TRUE(handle.expired());
  }
}

TEST(Tasks, oneInsideAnother) {
  Headless game;
  auto r = runner();
  r->startTask(r->Outer(false));
  game.step();
  EXPECT_EQ(take(), "inner ~inner outer ~outer");

  r->startTask(r->Outer(true));
  game.step();
  // The error passes through both coroutines, cleaning up the inner one first, and neither gets to
  // its own note.
  EXPECT_EQ(take(), "~inner ~outer");
  EXPECT_EQ(game.errors(), std::vector<std::string>{"inner failed in runner: Runner.task"});

  r->startTask(r->Catcher());
  game.run(0.1);
  EXPECT_EQ(take(), "~inner inner failed condition failed");
  // Still the one error from before: what Catcher caught was not reported.
  EXPECT_EQ(game.errors().size(), 1u);
}

TEST(Tasks, ends) {
  struct Case {
    std::string_view name;
    std::function<void(Runner&, TaskHandle)> end;
  } cases[] = {
      {"stopped",          [](Runner&,   TaskHandle h) { stop(h); }                   },
      {"all stopped",      [](Runner& r, TaskHandle) { r.stopTasks(); }               },
      {"object inactive",  [](Runner& r, TaskHandle) { r.object()->setActive(false); }},
      {"object destroyed", [](Runner& r, TaskHandle) { r.object()->destroyNow(); }    },
  };
  for (auto& c : cases) {
    Headless game;
    auto r = runner();
    auto other = runner();
    auto handle = r->startTask(r->Wait([] { return seconds(5); }));
    auto outer = r->startTask(r->Outer(false));
    // A task on another object, which none of the four endings may touch.
    auto untouched = other->startTask(other->Wait([] { return seconds(5); }));
    c.end(*r, outer);
    EXPECT_FALSE(running(outer)) << c.name;
    EXPECT_TRUE(outer.expired());
    // Only stopping by handle leaves the runner's other task alone; the other ways end all tasks
    // it has.
    EXPECT_EQ(running(handle), c.name == "stopped");
    EXPECT_TRUE(running(untouched));
    EXPECT_TRUE(take().ends_with("~inner ~outer")) << c.name;
  }
}

TEST(Tasks, goOnWhenTheirComponentIsDisabled) {
  Headless game;
  auto r = runner();
  r->startTask(r->Wait([] { return nextFrame(); }));
  r->setEnabled(false);
  game.step();
  EXPECT_EQ(take(), "done");

  r->object()->setActive(false);
  // On an inactive object the task does not even begin. Had it run to its first wait, its locals
  // would have left their notes.
  EXPECT_FALSE(running(r->startTask(r->Outer(false))));
  EXPECT_EQ(take(), "");
}

TEST(Tasks, thatEndThemselves) {
  Headless game;
  auto r = runner();
  r->own = r->startTask(r->StopItself());
  game.run(0.1);
  EXPECT_EQ(take(), "goes on ~local");

  r->startTask(r->DestroyItself());
  game.run(0.1);
  EXPECT_EQ(take(), "goes on ~local");
  EXPECT_EQ(game.errors(), std::vector<std::string>{"afterwards in runner: Runner.task"});
}

TEST(Tasks, callbacks) {
  Headless game;
  auto r = runner();
  r->startTask(r->Ask());
  auto answer = r->answer;
  // No step follows: the answer itself carries the task on to its end.
  answer(7);
  answer(8);  // only the first counts
  EXPECT_EQ(take(), "1 7 ~local");

  r->startTask(r->Ask());
  r->stopTasks();
  EXPECT_EQ(take(), "~local");
  // The callback outlives the task it belonged to, and calling it then must do nothing.
  r->answer(7);  // too late
  EXPECT_EQ(take(), "");
}
