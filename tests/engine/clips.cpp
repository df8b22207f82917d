/*
 * Plays short clips written as text on an object "Root/Box" and checks the pose, the handler calls
 * and the error messages that come of them. Played writes the files, starts a game and gives the
 * player its clips; a test then steps by chosen times and reads the box, the listener or the
 * player's state. Listener is both a target for curves and the receiver of calls, and can
 * interfere with the player from inside one. The tween test at the end uses the same player to run
 * its tasks.
 */
#include "tests/support/allocations.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

class Listener : public Component {
 public:
  float level = 0;
  // Two entries, because the pose test moves the second one by its index.
  std::vector<float> levels{0, 0};
  std::string heard, then;
  void OnEvent(int index) { hear(fmt::format("{}", index)); }
  void OnText(std::string text) { hear(text); }
  FIELDS(Listener, Component, level, levels, OnEvent, OnText)

 private:
  // Writes the call down first and then acts, while the player is still in the middle of making
  // it.
  void hear(const std::string& what) {
    heard += what + " ";
    auto player = object()->get<Animation>();
    if (then == "stop") player->stop();
    if (then == "play") player->play("other");
    // Has to stay last: the object takes this component with it, so no member may be read
    // afterwards.
    if (then == "destroy") object()->destroyNow();
  }
};
COMPONENT(Listener)

// An object "Root/Box" with a player and its clip "it", stepped in tenths.
struct Played {
  // Members are built in this order: the files must be there before the game, and the game before
  // its objects. They go in the reverse order.
  ResourceFiles files;
  Headless game;
  Ref<Object> object = Object::create("Root", {}, true);
  Ref<Object> box = Object::create("Box", object, true);
  Ref<Listener> listener = object->add<Listener>();
  Ref<Animation> player = object->add<Animation>();

  explicit Played(std::string clip)
      : files{
            {"clips/it.clip",    clip      },
            {"clips/other.clip", "length 5"}
  } {
    box->add<Image>();
    player->clip = Resources::load<Clip>("it");
    // "other" is at 0 and "it" at 1, which playStopAndSelect relies on.
    player->clips = {Resources::load<Clip>("other"), player->clip};
  }
  std::string heardAfter(double seconds) {
    game.step(seconds);
    // Emptying the record makes each answer cover one step. The reference turns false once its
    // object is destroyed.
    return listener ? std::exchange(listener->heard, "") : "destroyed";
  }
};

}  // namespace

TEST(Clips, pose) {
  Played test(R"(length 1  wrap Hold
Box  Image.color.a    0:0  0.5:1  1:0
Box  position.y       0:0  1:100
Box  position.x       even  0:0  1:100
Box  rotation.x       0:0  1:180
Box  active           step  0:1  0.9:0
Box  Label.color.a    0:0  1:1
self scale.x          0.25:2  0.75:4
self Listener.level   step  0:1  0.5:2
self Listener.levels.1  0:0  1:1
)");
  test.player->play();
  test.game.step(0.25);
  EXPECT_FLOAT_EQ(test.box->get<Image>()->color.a, 0.5);  // half way up, with flat ends
  // Between two keys the value follows t * t * (3 - 2 * t): at 0.25 that is 0.0625 * 2.5 = 0.15625
  // of 100.
  EXPECT_DOUBLE_EQ(test.box->anchoredPosition().y, 15.625);
  // "even" makes the way straight, so a quarter of the time is a quarter of the distance.
  EXPECT_DOUBLE_EQ(test.box->anchoredPosition().x, 25);
  EXPECT_DOUBLE_EQ(test.object->localScale().x, 2);
  EXPECT_EQ(test.listener->level, 1);
  EXPECT_FLOAT_EQ(test.listener->levels[1], 0.15625f);

  test.listener->levels = {0, 0, 0, 0, 0, 0, 0, 0};  // the value may move
  // The new list needs more room than the old one, so a player that had kept the address of
  // levels[1] would now write into freed memory.
  test.game.step(0.5);
  EXPECT_DOUBLE_EQ(test.object->localScale().x, 4);
  EXPECT_EQ(test.listener->level, 2);
  EXPECT_FLOAT_EQ(test.listener->levels[1], 0.84375f);
  EXPECT_TRUE(test.box->activeSelf());
  auto turned =
      test.box->localRotation() * Vec3(0, 1, 0);  // beyond a quarter turn, where an axis alone reads back wrong
  // At 0.75 the curve stands at 0.84375 of 180 degrees, about 152.
  EXPECT_NEAR(turned.y, std::cos(0.84375 * std::numbers::pi), 1e-9);

  test.game.step(1);
  EXPECT_FALSE(test.box->activeSelf());
  EXPECT_EQ(test.player->state("it")->normalized(), 1.75);  // Hold goes on counting
  EXPECT_TRUE(test.player->isPlaying());
  // The box has no Label, so that curve finds no target and is passed over without an error.
  EXPECT_TRUE(test.game.errors().empty());
}

TEST(Clips, ends) {
  struct Case {
    const char* wrap;
    // At 0.5 s, the length of the clip, Loop is already back at 0 while PingPong stands at 100 and
    // needs until 1 s to return. Once keeps its last pose although it has stopped.
    std::vector<double> heights;  // of the box, after each quarter of a second
    bool playing;
  } cases[] = {
      {"Once",     {50, 100, 100, 100, 100}, false},
      {"Hold",     {50, 100, 100, 100, 100}, true },
      {"Loop",     {50, 0, 50, 0, 50},       true },
      {"PingPong", {50, 100, 50, 0, 50},     true },
  };
  for (auto& c : cases) {
    Played test(fmt::format("length 0.5 wrap {}\nBox position.y 0:0 0.5:100", c.wrap));
    test.player->play();
    for (double height : c.heights) {
      test.game.step(0.25);
      EXPECT_NEAR(test.box->anchoredPosition().y, height, 1e-9) << c.wrap;
    }
    EXPECT_EQ(test.player->isPlaying(), c.playing) << c.wrap;
  }
}

TEST(Clips, callsComeOnceAPass) {
  // The calls are out of order on purpose; they must come by time, not by line.
  const char* text = "length 1 wrap {}\ncall 0.5 OnText half\ncall 0 OnEvent 0\ncall 1 OnText \"the end\"\n";
  struct Case {
    const char* wrap;
    double from, speed;
    // Each pair is a step's seconds and what is heard during it. A Loop step of 2.25 makes two
    // whole passes and begins a third. PingPong makes the calls at its turning points once, not
    // once for each direction.
    std::vector<std::pair<double, const char*>> steps;
  } cases[] = {
      {"Once",     0,   1,  {{0.25, "0 "}, {0.25, "half "}, {0.25, ""}, {0.25, "the end "}, {1, ""}}},
      {"Once",     0,   1,  {{30, "0 half the end "}, {1, ""}}                                      },
      {"Once",     0.5, 1,  {{0.25, "half "}, {1, "the end "}}                                      },
      {"Once",     0.6, 1,  {{0.25, ""}, {1, "the end "}}                                           },
      {"Once",     1,   -1, {{0.25, "the end "}, {1, "half 0 "}, {1, ""}}                           },
      {"Loop",     0,   1,  {{2.25, "0 half the end 0 half the end 0 "}, {0.25, "half "}}           },
      {"Loop",     0,   2,  {{0.25, "0 half "}}                                                     },
      {"PingPong", 0,   1,  {{2.25, "0 half the end half 0 "}}                                      },
      {"Loop",     0,   0,  {{5, ""}}                                                               },
  };
  for (auto& c : cases) {
    Played test(fmt::format(fmt::runtime(text), c.wrap));
    // Set before play(), which must keep them: from 1 at speed -1 the clip runs backwards and "the
    // end" comes first. A call exactly at the starting time is still made.
    test.player->state("it")->time = c.from;
    test.player->state("it")->speed = float(c.speed);
    test.player->play();
    for (auto& [seconds, heard] : c.steps) EXPECT_EQ(test.heardAfter(seconds), heard) << c.wrap << " from " << c.from;
  }
}

TEST(Clips, playingAllocatesNothing) {
  Played test("length 0.1 wrap Loop\nBox position.y 0:0 0.1:9\nself Listener.level 0:0 0.1:1\ncall 0.05 OnEvent 1\n");
  // Room in advance, so that the listener's own record doesn't count as an allocation.
  test.listener->heard.reserve(10000);
  test.player->play();
  // Ten passes first, so that whatever is set up once is there before counting begins.
  test.game.run(1);
  auto before = allocations();
  for (int i = 0; i < 100; ++i) test.game.step();
  EXPECT_EQ(allocations(), before);
}

TEST(Clips, aCallHasTheLastWord) {
  for (auto [then, playing] : {
           std::pair{"stop",    ""     },
           {"play",    "other"},
           {"destroy", ""     }
  }) {
    Played test("length 1 wrap Loop\ncall 0.1 OnEvent 1\ncall 0.2 OnEvent 2\n");
    test.player->play();
    test.listener->then = then;
    // Both calls fall into this one step, yet the second must not come after the first has
    // stopped, replaced or destroyed its player.
    EXPECT_EQ(test.heardAfter(0.5), std::string(then) == "destroy" ? "destroyed" : "1 ") << then;
    if (test.player) {
      // An empty name stands for nothing playing.
      EXPECT_EQ(test.player->isPlaying(), *playing != 0) << then;
    }
    EXPECT_TRUE(test.game.errors().empty());
  }
}

TEST(Clips, playStopAndSelect) {
  Played test("length 1\nBox position.y 0:0 1:100\ncall 0 OnEvent 0");
  auto height = [&] { return test.box->anchoredPosition().y; };
  auto& player = *test.player;
  player.play();
  test.game.step(0.5);
  player.play();  // runs on
  EXPECT_EQ(player.state("it")->time, 0.5);
  Time::setScale(0);
  test.game.step(5);
  EXPECT_EQ(player.state("it")->time, 0.5);
  Time::setScale(1);
  player.rewind();
  // rewind() sets the time back but leaves the pose; sample() is what applies it.
  EXPECT_EQ(height(), 50);
  player.sample();
  EXPECT_EQ(height(), 0);
  test.game.step(0.5);
  // Once for the first start and once after the rewind; neither the second play() nor the step at
  // scale 0 added one.
  EXPECT_EQ(test.listener->heard, "0 0 ");

  player.clip = player.clips[0];  // selecting is not playing
  test.game.step(0.25);
  // The old clip runs on until play() is called, which then sets it back to 0 and starts the new
  // one.
  EXPECT_EQ(player.state("it")->time, 0.75);
  player.play();
  EXPECT_EQ(player.state("it")->time, 0);
  test.game.step(0.25);
  EXPECT_EQ(player.state("other")->time, 0.25);
  player.stop();
  EXPECT_FALSE(player.isPlaying());

  player.clip = player.clips[1];
  test.object->setActive(false);
  test.object->setActive(true);  // plays by itself
  EXPECT_TRUE(player.isPlaying());
  player.autoPlay = false;
  test.object->setActive(false);
  test.object->setActive(true);
  EXPECT_FALSE(player.isPlaying());
}

TEST(Clips, missingOnesAreOver) {
  Played test("length 1");
  test.player->clip = Resources::load<Clip>("none");
  test.player->play();
  EXPECT_FALSE(test.player->isPlaying());
  // Beyond 1 means finished, so code that waits for the end of a missing clip does not wait for
  // ever.
  EXPECT_GT(test.player->state("none")->normalized(), 1);
  EXPECT_FALSE(test.player->state("never heard of"));
  test.game.step();
  EXPECT_TRUE(test.game.errors().empty());
  // A clip without a file stays quiet, but a name the player doesn't have is logged.
  test.player->play("never heard of");  // a wrong name in the game's code
  EXPECT_EQ(test.game.errors(), std::vector<std::string>{"Root: no clip never heard of"});
}

TEST(Clips, aLayoutsOnlyOneIsCurrent) {
  // A single clip becomes the current one and plays by itself. Among several, the layout has to
  // name one, or none is current and nothing plays.
  struct Case {
    const char* clips;
    std::string current;
  } const cases[] = {
      {"clips=it",                  "it"   },
      {"clips=it;other",            ""     },
      {"clips=it;other clip=other", "other"},
  };
  for (auto& c : cases) {
    ResourceFiles files{
        {"clips/it.clip", "length 1"},
        {"clips/other.clip", "length 1"},
        {"layouts/it.layout", fmt::format("it  Animation {}", c.clips)}
    };
    Headless game;
    auto player = Layouts::make("it")->get<Animation>();
    EXPECT_EQ(player->clip ? player->clip->name : "", c.current) << c.clips;
    EXPECT_EQ(player->isPlaying(), !c.current.empty()) << c.clips;
  }
}

TEST(Clips, faultsNameFileAndLine) {
  // The number in front of each message is the line within the clip; empty lines count, so the
  // third case says 3.
  struct Case {
    const char *text, *message;
  } cases[] = {
      {"length long",             "1: \"long\" is no number"                 },
      {"length 1 wrap Twice",     "1: \"Twice\" is no Wrap"                  },
      {"length 1\n\nBox scale.x", "3: a key is missing"                      },
      {"Box scale.x 0:1 1",       "1: 1 is no key such as 0.5:1"             },
      {"Box scale.x 1:1 0:1",     "1: 0:1 lies before the key in front of it"},
      {"call 1",                  "1: the handler is missing"                },
      {"call 1 OnEvent 1 2",      "1: 2 is too much"                         },
      {"Box scale.x -1:0",        "1: the time -1 lies before the start"     },
  };
  for (auto& c : cases) {
    Played test(c.text);
    // Loading in the constructor has already logged the fault, before any step, and one fault
    // gives one message.
    ASSERT_EQ(test.game.errors().size(), 1u) << c.text;
    EXPECT_EQ(test.game.errors()[0], std::string("Clip it can't be used: clips/it.clip:") + c.message);
  }
}

TEST(Tweens, stepsFromZeroToOne) {
  for (auto curve : {Ease::Linear, Ease::In, Ease::Out, Ease::InOut, Ease::InQuad, Ease::OutQuad, Ease::InSine,
                     Ease::OutSine, Ease::InExpo, Ease::OutBack}) {
    // Whatever a curve does on the way, it has to start at 0 and end at 1, or a tween would stop
    // short of its goal.
    EXPECT_NEAR(ease(curve, 0), 0, 1e-9) << int(curve);
    EXPECT_NEAR(ease(curve, 1), 1, 1e-9) << int(curve);
  }
  Played test("length 1");
  std::vector<double> steps;
  Time::setScale(0);  // it doesn't care
  test.player->startTask(tween(0.5, Ease::Linear, [&](double t) { steps.push_back(t); }));
  for (int i = 0; i < 5; ++i) test.game.step(0.25);
  // The callback gets the share of time gone by: 0 at first, then 0.25 / 0.5 = 0.5, then 1. The
  // steps left over add nothing.
  EXPECT_EQ(steps, (std::vector<double>{0, 0.5, 1}));
  test.player->startTask(tween(0, Ease::Linear, [&](double t) { steps.push_back(t); }));
  // Without a duration there is one call, with 1, before the game steps at all.
  EXPECT_EQ(steps.size(), 4u);
  EXPECT_EQ(steps.back(), 1);
}
