#include "ar/tracking/camera.h"
#include "ar/tracking/tracking.h"
#include "device/kits/stand_ins.h"
#include "foundation/task_manager.h"
#include "tests/support/allocations.h"
#include "tests/support/log_lines.h"
#include "tests/support/test.h"
#include "tools/demo/tracking_picture.h"

namespace {

Shared<Texture> Art(uint32_t seed) {
  constexpr int size = 384;
  auto texture = Texture::create(size, size);
  texture->setPixels(demo::trackingPicture(size, seed, ""));
  return texture;
}

struct TrackingGame : Headless {
  Ref<Object> root = Object::create("scene");
  Ref<TrackingRun> run;
  Ref<PictureTracker> tracker;
  Shared<Texture> a = Art(1), b = Art(2);
  std::string told;  // since it was read

  TrackingGame() {
    StandIns::Clear();
    root->add<CoroutineTaskManager>();
    run = root->add<TrackingRun>();
    tracker = Object::create("origin", root)->add<PictureTracker>();
    tracker->setEnabled(false);
    tracker->run = run;
    tracker->pattern = Object::create("pattern", root);
    tracker->library = tracker->CreateLibrary();
    for (auto& [picture, name] : {
             std::pair(a, "a"), {b, "b"}
    }) {
      auto job = tracker->library->Add(picture, name, 1);
      runUntil([&] { return job->IsDone(); });
      EXPECT_EQ(job->status, PictureLibrary::Job::Success);
    }
    tracker->changed.add([this](const Changes& changes) {
      for (auto& each : changes.added) tell("+" + each.reference.name);
      for (auto& each : changes.updated) tell((each.state == TrackState::Tracking ? "" : "-") + each.reference.name);
    });
    run->Reset();
    tracker->setEnabled(true);
  }
  void tell(const std::string& word) {
    if (!told.ends_with(" " + word)) told += " " + word;  // what comes with every frame is told once
  }
  std::string after(double seconds) {
    this->Headless::run(seconds);
    return std::exchange(told, "");
  }
};

}  // namespace

TEST(Tracker, tellsWhatComesAndGoes) {
  TrackingGame game;
  EXPECT_EQ(game.run->State(), RunState::Initializing);
  EXPECT_EQ(game.after(0.5), "");

  PhoneCamera::Hold(game.a);
  EXPECT_EQ(game.after(1), " +a a");
  EXPECT_EQ(game.run->State(), RunState::Tracking);
  PhoneCamera::TakeAway();
  EXPECT_EQ(game.after(1), " -a");
  PhoneCamera::Hold(game.a);
  EXPECT_EQ(game.after(1), " a");
  PhoneCamera::Hold(game.b);  // one at a time: the first has to be lost
  EXPECT_EQ(game.after(1), " -a +b b");

  game.tracker->setEnabled(false);
  EXPECT_EQ(game.after(1), "");
  PhoneCamera::TakeAway();
  game.tracker->setEnabled(true);
  EXPECT_EQ(game.after(1), " -a -b");
}

// A slow frame, or the phone was in a pocket.
TEST(Tracker, whatLiesStillIsntLost) {
  TrackingGame game;
  PhoneCamera::Hold(game.a);
  game.after(1);
  for (double away : {0.5, 5.0}) {
    game.step(away);
    EXPECT_EQ(game.after(1), " a") << away;
  }
}

TEST(Tracker, theOneBeforeAPauseEndsFirst) {
  TrackingGame game;
  PhoneCamera::Hold(game.a);
  game.after(1);
  game.tracker->setEnabled(false);
  PhoneCamera::Hold(game.b);
  game.after(1);
  game.tracker->setEnabled(true);
  EXPECT_EQ(game.after(1), " -a +b b");
}

TEST(Tracker, putsItsPatternOnThePicture) {
  TrackingGame game;
  Ref<Object> placed;
  game.tracker->changed.add([&](const Changes& changes) {
    for (auto& each : changes.added) placed = each.object;
  });
  PhoneCamera::Hold(game.a);
  game.Headless::run(0.5);
  ASSERT_TRUE(placed);
  EXPECT_EQ(placed->parent(), game.tracker->object());
  EXPECT_NEAR(placed->localPosition().z, 1.67, 0.1);
}

TEST(Tracker, followsWithoutNewMemory) {
  TrackingGame game;
  PhoneCamera::Hold(game.a);
  game.Headless::run(1);
  auto before = allocations();
  for (int i = 0; i < 30; ++i) game.step();
  EXPECT_EQ(allocations(), before);
  EXPECT_EQ(game.run->State(), RunState::Tracking);
}

TEST(Tracker, keysLayPicturesOnTheTable) {
  TrackingGame game;
  auto press = [&](char key) { game.press(Key(key), true), game.step(), game.press(Key(key), false); };
  press('2');
  EXPECT_EQ(game.after(1), " +b b");
  press('9');  // there are two
  EXPECT_EQ(game.after(0.5), " b");
  press('0');
  EXPECT_EQ(game.after(1), " -b");
}

TEST(Tracker, whatCannotBeFoundIsRefused) {
  TrackingGame game;
  auto job = game.tracker->library->Add(Texture::create(200, 200), "plain", 1);
  game.runUntil([&] { return job->IsDone(); });
  EXPECT_EQ(job->status, PictureLibrary::Job::ErrorInvalidImage);
  EXPECT_EQ(game.tracker->library->Add(nullptr, "none", 1)->status, PictureLibrary::Job::ErrorInvalidImage);
}

TEST(Tracker, needsACameraAndItsPermission) {
  TrackingGame game;
  struct Case {
    const char *name, *value;
    RunState expected;
  } cases[] = {
      {"camera",     "none",          RunState::Unsupported },
      {"camera",     "pictures",      RunState::Initializing},
      {"permission", "CAMERA:denied", RunState::Unsupported },
  };
  for (auto& c : cases) {
    StandIns::Set(c.name, c.value);
    game.run->Reset();
    EXPECT_EQ(game.run->State(), c.expected) << c.value;
  }
  StandIns::Clear();
}

TEST(Tracker, tellsTheLogWhatItDoes) {
  Headless game;
  LogLines log(LogLevel::Info);
  Scenes::loadNow("dev/tracking");
  auto has = [&](std::string_view line) {
    return std::ranges::any_of(log.lines, [&](auto& each) { return each.find(line) != each.npos; });
  };
  ASSERT_TRUE(game.runUntil([&] { return has("ARSession.notTrackingReason : Initializing"); }));
  for (auto line : {"Start 003", "ARSession State Changed : Ready", "ARSession State Changed : Initializing",
                    "Is Texture Readable : True", "Begin Job 001", "End Job 001, Success", "End Job 002, Success"})
    EXPECT_TRUE(has(line)) << line;
  for (char key : {'1', '2'}) {
    for (bool isDown : {true, false}) game.press(Key(key), isDown), game.step();
    EXPECT_TRUE(game.runUntil([&] { return has(fmt::format("(updated) : Image00{}", key)); })) << key;
  }
}
