#include "tests/support/test.h"

namespace {

std::string told() {  // this frame's touches
  static constexpr char letters[] = {'B', 'M', 'S', 'E', 'C'};
  std::string all;
  for (auto& t : Input::touches())
    all += fmt::format("{}{}{} {},{} {}", all.empty() ? "" : " | ", letters[int(t.phase)], t.id, t.position.x,
                       t.delta.x, t.timeUs);
  return all;
}

struct Fed {
  int finger;
  TouchPhase phase;
  double x;
  int64_t timeUs;
};
constexpr auto Began = TouchPhase::Began, Moved = TouchPhase::Moved, Ended = TouchPhase::Ended;

}  // namespace

TEST(Touches, ofEachFrame) {
  struct Case {
    std::string_view name;
    std::vector<Fed> fed;             // before the first frame
    std::vector<std::string> frames;  // a second apart
    bool multiTouch = true;
  } cases[] = {
      {"a tap within one frame", {{7, Began, 10, 100}, {7, Ended, 11, 200}}, {"B0 10,0 100", "E0 11,1 200", ""}},
      {"moves become one",
       {{7, Began, 10, 100}, {7, Moved, 12, 200}, {7, Moved, 15, 300}},
       {"B0 10,0 100", "M0 15,5 300", "S0 15,0 3000000"}},
      {"two fingers",
       {{7, Began, 10, 100}, {8, Began, 20, 200}, {7, Ended, 10, 300}, {9, Began, 30, 400}},
       {"B0 10,0 100 | B1 20,0 200 | B2 30,0 400", "E0 10,0 300 | S1 20,0 2000000 | S2 30,0 2000000",
        "S1 20,0 3000000 | S2 30,0 3000000"}},
      {"two quick taps",
       {{7, Began, 10, 100}, {7, Ended, 10, 200}, {7, Began, 20, 300}, {7, Ended, 20, 400}},
       {"B0 10,0 100", "E0 10,0 200", "B0 20,0 300", "E0 20,0 400"}},
      {"one finger only",
       {{7, Began, 10, 100}, {8, Began, 20, 200}, {8, Ended, 20, 300}, {7, Ended, 10, 400}, {8, Began, 30, 500}},
       {"B0 10,0 100", "E0 10,0 400", "B0 30,0 500"},
       false},
      {"a lost end", {{7, Began, 10, 100}, {7, Began, 20, 200}}, {"B0 10,0 100", "C0 10,0 2000000", "B0 20,0 200"}},
      {"the end of a touch nobody saw", {{7, Moved, 10, 100}, {7, Ended, 10, 200}}, {""}},
  };
  for (auto& c : cases) {
    Headless game;
    Input::multiTouch = c.multiTouch;
    for (auto& f : c.fed) game.touch(f.finger, f.phase, {f.x, 0}, f.timeUs);
    for (auto& frame : c.frames) {
      game.step(1);
      EXPECT_EQ(told(), frame) << c.name;
    }
  }
}

TEST(Touches, pointerIsTheFirstFinger) {
  Headless game;
  game.touch(3, Began, {10, 20});
  game.step();
  EXPECT_TRUE(Input::pointerDown() && Input::pointerHeld() && !Input::pointerUp());
  EXPECT_EQ(Input::pointerPosition(), (Vec2{10, 20}));
  EXPECT_EQ(Input::touches()[0].timeUs, Time::microseconds());
  game.step();
  EXPECT_TRUE(!Input::pointerDown() && Input::pointerHeld());
  game.touch(3, Ended, {11, 20});
  game.step();
  EXPECT_TRUE(!Input::pointerHeld() && Input::pointerUp());
  game.step();
  EXPECT_FALSE(Input::pointerUp());
  EXPECT_EQ(Input::pointerPosition(), (Vec2{11, 20}));
}

TEST(Keys, ofEachFrame) {
  Headless game;
  game.press(Key::Left, true, 5);
  game.press(Key('z'), true);
  game.press(Key('z'), false);
  game.step();
  EXPECT_EQ(Input::keys().size(), 3u);
  EXPECT_EQ(Input::keys()[0].timeUs, 5);
  EXPECT_TRUE(Input::keyDown(Key::Left) && Input::keyHeld(Key::Left) && !Input::keyUp(Key::Left));
  EXPECT_TRUE(Input::keyDown(Key('z')) && !Input::keyHeld(Key('z')) && Input::keyUp(Key('z')));
  game.type("가z");
  EXPECT_EQ(Input::typed(), "가z");
  EXPECT_TRUE(!Input::keyDown(Key::Left) && Input::keyHeld(Key::Left));
  game.step();
  EXPECT_EQ(Input::typed(), "");
}
