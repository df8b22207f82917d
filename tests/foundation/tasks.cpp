/*
 * Runs coroutine tasks in a headless game and checks when they resume, how they end and who cleans
 * up. AddTask hands a task to the current runner and lets it run up to its first wait; game.step()
 * then drives it frame by frame. The tasks report through shared strings and counters, which the
 * tests compare with hand-traced values. The end covers singletons that are created on demand and
 * come back after being destroyed.
 */
#include "foundation/singleton.h"
#include "foundation/task_manager.h"
#include "foundation/task_util.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"

namespace {

// The order of the members matters: the game must exist before the object is created, and it is
// destroyed last.
struct Runner {  // a running program with the runner in it
  Headless game;
  Ref<Object> object = Object::create("Runner");
  Ref<CoroutineTaskManager> manager = object->add<CoroutineTaskManager>();
};

using Record = std::shared_ptr<std::string>;  // "step@frame ..."
// The frame number in each entry lets a test check when a step ran, not just that it did.
void Note(const Record& record, std::string_view step) { *record += fmt::format("{}@{} ", step, Time::frame()); }

// The record is taken by value: the copy lives in the coroutine's frame, whereas a reference could
// dangle after the first wait.
Task Child(Record record) {
  Note(record, "child");
  co_await nextFrame();
  Note(record, "childEnd");
}

Task EveryWait(Record record, std::shared_ptr<bool> condition) {
  Note(record, "begin");
  co_await nextFrame();
  Note(record, "frame");
  co_await endOfFrame();
  Note(record, "frameEnd");
  co_await seconds(0.1);
  Note(record, "seconds");
  co_await realSeconds(0.1);
  Note(record, "realSeconds");
  co_await until([condition] { return *condition; });
  Note(record, "condition");
  co_await Child(record);
  Note(record, "task");
  auto other = CoroutineTaskManager::AddTask(Child(record));
  co_await Finished(*other);
  Note(record, "otherTask");
  // Last on purpose: the worker decides when this is ready, so the frame can't be foretold.
  int answer = co_await OnWorker([] { return 42; });
  Note(record, std::to_string(answer));
}

TEST(Tasks, everyWait) {
  Runner runner;
  auto& game = runner.game;
  auto record = std::make_shared<std::string>();
  auto condition = std::make_shared<bool>(false);
  int64_t start = Time::frame();
  auto task = CoroutineTaskManager::AddTask(EveryWait(record, condition));
  ASSERT_TRUE(task);
  for (int i = 0; i < 5; ++i) game.step(0.05);
  Time::setScale(0);  // game time stands still, real time doesn't
  for (int i = 0; i < 5; ++i) game.step(0.05);
  *condition = true;
  for (int i = 0; i < 5; ++i) game.step(0.05);
  // The number of steps is open here because the worker takes its own time.
  EXPECT_TRUE(game.runUntil([&] { return !running(*task); }));

  std::string text = *record;
  auto at = [&](int frame) { return start + frame; };
  // Steps of 0.05 make each wait of 0.1 two frames: 1 to 3, then 3 to 5. The condition is set
  // after ten steps and seen in frame 11. Awaiting Child directly goes on in the frame where it
  // ends (12), while Finished notices the end of the other task one frame later (13, then 14). The
  // text stops at 42@ because that frame varies.
  std::string expected = fmt::format(
      "begin@{} frame@{} frameEnd@{} seconds@{} realSeconds@{} condition@{} child@{} childEnd@{} task@{} child@{} "
      "childEnd@{} otherTask@{} 42@",
      at(0), at(1), at(1), at(3), at(5), at(11), at(11), at(12), at(12), at(12), at(13), at(14));
  EXPECT_EQ(text.substr(0, expected.size()), expected) << text;
  EXPECT_TRUE(game.errors().empty());
}

Task Throws(int steps) {
  for (int i = 0; i < steps; ++i) co_await nextFrame();
  throw std::runtime_error("broken at " + std::to_string(steps));
}

TEST(Tasks, errorsEndTheTaskAlone) {
  Runner runner;
  auto record = std::make_shared<std::string>();
  // Throws before its first wait, thus inside AddTask, which then returns no handle. The error is
  // still logged, as the first of the two below.
  EXPECT_FALSE(CoroutineTaskManager::AddTask(Throws(0)));
  auto middle = CoroutineTaskManager::AddTask(Throws(2));
  auto other = CoroutineTaskManager::AddTask(Child(record));
  ASSERT_TRUE(middle);
  for (int i = 0; i < 3; ++i) runner.game.step();
  EXPECT_FALSE(running(*middle));
  EXPECT_NE(record->find("childEnd"), std::string::npos);
  ASSERT_EQ(runner.game.errors().size(), 2u);
  EXPECT_NE(runner.game.errors()[0].find("broken at 0"), std::string::npos);
  EXPECT_NE(runner.game.errors()[1].find("broken at 2"), std::string::npos);
}

TEST(Tasks, withoutARunner) {
  auto record = std::make_shared<std::string>();
  {
    Runner runner;
    runner.object->setActive(false);
    // An inactive runner takes no tasks.
    EXPECT_FALSE(CoroutineTaskManager::AddTask(Child(record)));
    runner.object->setActive(true);
    auto ended = CoroutineTaskManager::AddTask([]() -> Task { co_return; }());
    ASSERT_TRUE(ended);  // started, and over already
    EXPECT_FALSE(running(*ended));

    auto second = Object::create("Second")->add<CoroutineTaskManager>();
    // The newest runner takes over, and the end of the older one must not clear its place.
    EXPECT_EQ(CoroutineTaskManager::Singleton(), second);
    runner.object->destroyNow();
    EXPECT_EQ(CoroutineTaskManager::Singleton(), second);  // only its own end unregisters a runner
    second->object()->destroyNow();
    EXPECT_FALSE(CoroutineTaskManager::Singleton());
    EXPECT_FALSE(CoroutineTaskManager::AddTask(Child(record)));
    // Must do nothing, rather than fail, when no runner is left.
    CoroutineTaskManager::ClearTasks();
  }
  // The refused tasks didn't even run up to their first wait.
  EXPECT_EQ(*record, "");
}

struct Ends {  // counts how often a task's locals are destroyed
  int* count;
  ~Ends() { ++*count; }
};
// Has no end of its own, so its count rises only when the runner destroys the coroutine.
Task Victim(int* ends) {
  Ends local{ends};
  for (;;) co_await nextFrame();
}
// Reads the handle a frame after its start, which gives the test time to fill it in behind
// AddTask. An empty pointer means: clear all tasks.
Task Remover(std::shared_ptr<std::optional<TaskHandle>> whom, int* ends) {
  Ends local{ends};
  co_await nextFrame();
  if (whom)
    CoroutineTaskManager::RemoveTask(*whom);
  else
    CoroutineTaskManager::ClearTasks();
  co_await nextFrame();
  *ends += 100;  // reached only by who wasn't removed
}

TEST(Tasks, removingFromInside) {
  int ends = 0;
  Runner runner;
  auto& game = runner.game;
  auto whom = std::make_shared<std::optional<TaskHandle>>();
  auto itself = CoroutineTaskManager::AddTask(Remover(whom, &ends));
  *whom = itself;
  for (int i = 0; i < 3; ++i) game.step();
  // The task removed itself in mid-run: its local was destroyed once, and the 100 was not added.
  EXPECT_EQ(ends, 1);

  *whom = CoroutineTaskManager::AddTask(Victim(&ends));
  CoroutineTaskManager::AddTask(Remover(whom, &ends));
  for (int i = 0; i < 3; ++i) game.step();
  // 1 from before, 1 for the victim, then 100 and 1 for the remover, which lives on to its end.
  EXPECT_EQ(ends, 103);

  ends = 0;
  for (int i = 0; i < 5; ++i) CoroutineTaskManager::AddTask(Victim(&ends));
  CoroutineTaskManager::AddTask(Remover(nullptr, &ends));
  CoroutineTaskManager::AddTask(Victim(&ends));
  for (int i = 0; i < 3; ++i) game.step();
  // Five victims before the remover, the remover itself and the victim behind it.
  EXPECT_EQ(ends, 7);
}

TEST(Tasks, waitingAllocatesNothing) {
  int ends = 0;
  Runner runner;
  for (int i = 0; i < 100; ++i) CoroutineTaskManager::AddTask(Victim(&ends));
  // Lets buffers reach their final size, so that the count below sees only the steady state.
  for (int i = 0; i < 10; ++i) runner.game.step();
  auto before = allocations();
  for (int i = 0; i < 1000; ++i) runner.game.step();
  EXPECT_EQ(allocations(), before);
}

class Lonely : public SingletonVimbrel<Lonely> {
 public:
  FIELDS(Lonely, SingletonVimbrel<Lonely>)
};
COMPONENT(Lonely)

class Unused : public SingletonVimbrel<Unused> {
 public:
  FIELDS(Unused, SingletonVimbrel<Unused>)
};
COMPONENT(Unused)

TEST(Singleton, oneThatOutlivesScenes) {
  // The second run shows that nothing of the first game's instance is left over.
  for (int run = 0; run < 2; ++run) {
    Headless game;
    auto first = Lonely::Instance();
    ASSERT_TRUE(first);
    EXPECT_EQ(first->object()->name, "Lonely");
    EXPECT_EQ(Lonely::Instance(), first);
    first->object()->destroyNow();
    // A destroyed instance is replaced at the next request.
    EXPECT_TRUE(Lonely::Instance());
    // While the program quits, Instance() must neither return the old object nor create one.
    // Unused is first requested here, so its creation would show.
    App::quitting.add([] { EXPECT_FALSE(Lonely::Instance() || Unused::Instance()); });
  }
  EXPECT_FALSE(Lonely::Instance());
}

}  // namespace
