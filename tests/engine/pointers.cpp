/*
 * Sends touches to a headless game and checks who hears of them, in what order, and what ends up
 * selected. In the first test Witness components write the events they get into one shared string,
 * which is compared with the expected record after each case. The other two tests look at the
 * effects of taps instead: handlers that run and the selected object.
 */
#include "tests/support/picture.h"

namespace {

// Shared by all witnesses, so that the order between objects is recorded too; it has to be cleared
// before each case.
std::string heard;

class Witness : public Component {  // hears everything, takes nothing
 public:
  // Returning false leaves the event to others, so listening doesn't change who gets it.
  bool pointer(const PointerEvent& event) override {
    // Indexed by the kind of event, so the order must be that of the enumeration. Select and
    // Deselect keep their places though they are never written.
    static constexpr std::string_view names[] = {"Down",    "Up",     "Click",    "BeginDrag", "Drag",
                                                 "EndDrag", "Select", "Deselect", "Leave",     "Return"};
    if (event.kind != PointerEvent::Select && event.kind != PointerEvent::Deselect)
      heard += fmt::format("{}{}.{}", heard.empty() ? "" : " ", object()->name, names[event.kind]);
    return false;
  }
  FIELDS(Witness, Component)
};
COMPONENT(Witness)

Ref<Object> witnessed(Ref<Object> object) {
  object->add<Witness>();
  return object;
}

// It reaches 50 to the sides and 30 up and down from its middle, which decides below whether a
// finger is still on it.
Ref<Object> button(std::string_view name, Vec2 middle, Ref<Object> parent = {}) {
  auto made = witnessed(picture(name, middle, {100, 60}, parent));
  made->add<Button>();
  return made;
}

constexpr auto Began = TouchPhase::Began, Moved = TouchPhase::Moved, Ended = TouchPhase::Ended,
               Cancelled = TouchPhase::Cancelled;

TEST(Pointers, whoHearsATouch) {
  Headless game;
  // A list with two buttons that overlap, of which the view shows the upper half; a button beside it.
  auto list = witnessed(picture("list", {0, 0}, {300, 200}));
  list->add<Mask>();
  // Reaches from -300 to 100 on the screen, while the list shows -100 to 100. A button at 150 in
  // the content is therefore at 50 on the screen, and the one at -100 is at -200, cut off. The
  // content has no witness and is missing from the records.
  auto content = picture("content", {0, -100}, {300, 400}, list);
  auto scroll = list->add<ScrollView>();
  scroll->content = content;
  button("under", {0, 150}, content);
  // Covers -10 to 90 across, and the one before it -50 to 50, so a touch at 20 meets both and one
  // at -40 only the first.
  button("over", {40, 150}, content);
  button("cut", {0, -100}, content);
  button("alone", {400, 0});
  auto group = picture("group", {-400, 0}, {300, 200});
  group->add<CanvasGroup>()->touchable = false;
  button("numb", {0, 0}, group);
  // Put before the group among its siblings, so it lies beneath the group and is reached only if
  // the group lets the touch through.
  button("below", {-400, 0})->setSiblingIndex(0);
  // A picture whose left half is transparent, over a button that is switched off.
  button("off", {400, 200})->get<Button>()->setInteractable(false);
  auto glass = witnessed(picture("glass", {400, 200}, {100, 60}))->get<Image>();
  glass->sprite = std::make_shared<Sprite>();
  glass->sprite->texture = Texture::create(2, 1);
  glass->sprite->texture->setPixels(std::vector<Color32>{
      {0, 0, 0, 0  },
      {0, 0, 0, 255}
  });
  glass->sprite->rect = {0, 0, 2, 1};
  // Places where the picture's alpha is below this don't count as part of it: 375 is on the empty
  // left half, 425 on the opaque right one.
  glass->alphaHit = 0.5;
  // A frame before the first touch, so that the new objects have been through one.
  game.step();

  struct Step {
    int finger;
    TouchPhase phase;
    Vec2 place;  // from the screen's middle
  };
  // A way of 20 is still a tap, one of 21 begins a drag. BeginDrag goes to the pressed button
  // first and then to the list, whose ScrollView takes it; the button then gets Up without Click.
  // Where nobody takes the drag, the button keeps the press, and a Click depends only on whether
  // the finger is on it at the end.
  struct Case {
    std::string_view what;
    std::vector<Step> steps;
    std::string_view expected;
  } cases[] = {
      {"the later sibling is on top",                                             {{0, Began, {20, 50}}, {0, Ended, {20, 50}}},   "over.Down over.Up over.Click"},
      {"a small movement is a tap still",
       {{0, Began, {20, 50}}, {0, Moved, {20, 70}}, {0, Ended, {20, 70}}},
       "over.Down over.Up over.Click"                                                                                                                           },
      {"a drag of the list takes the press away",
       {{0, Began, {-40, 50}}, {0, Moved, {-40, 71}}, {0, Ended, {-40, 50}}},
       "under.Down under.BeginDrag list.BeginDrag under.Up list.Drag list.Drag list.EndDrag"                                                                    },
      {"what the mask cuts off can't be touched",                                 {{0, Began, {0, -200}}, {0, Ended, {0, -200}}}, ""                            },
      {"released outside, a button isn't clicked",
       {{0, Began, {400, 0}}, {0, Moved, {400, 50}}, {0, Ended, {400, 50}}},
       "alone.Down alone.BeginDrag alone.Leave alone.Up"                                                                                                        },
      {"the finger may come back",
       {{0, Began, {400, 0}}, {0, Moved, {400, 50}}, {0, Moved, {400, 0}}, {0, Ended, {400, 0}}},
       "alone.Down alone.BeginDrag alone.Leave alone.Return alone.Up alone.Click"                                                                               },
      {"a second finger presses another button",
       {{0, Began, {400, 0}}, {1, Began, {20, 50}}, {0, Ended, {400, 0}}, {1, Ended, {20, 50}}},
       "alone.Down over.Down alone.Up alone.Click over.Up over.Click"                                                                                           },
      {"a touch that the system takes away clicks nothing",
       {{0, Began, {400, 0}}, {0, Cancelled, {400, 0}}},
       "alone.Down alone.Up"                                                                                                                                    },
      {"a group without touch lets it through",
       {{0, Began, {-400, 0}}, {0, Ended, {-400, 0}}},
       "below.Down below.Up below.Click"                                                                                                                        },
      {"what can be seen takes the touch",
       {{0, Began, {425, 200}}, {0, Ended, {425, 200}}},
       "glass.Down glass.Up glass.Click"                                                                                                                        },
      {"a transparent pixel doesn't; a disabled button keeps a touch for itself",
       {{0, Began, {375, 200}}, {0, Ended, {375, 200}}},
       "off.Down off.Up off.Click"                                                                                                                              },
  };
  for (auto& c : cases) {
    heard.clear();
    for (auto& step : c.steps) {
      game.touch(step.finger, step.phase, screenMiddle + step.place);
      // One frame for each touch, so that its events are out before the next one arrives.
      game.step();
    }
    EXPECT_EQ(heard, c.expected) << c.what;
    // Touches are at fixed places, so a list still away from its start would put other buttons
    // under the next case's fingers.
    game.run(2);  // the list comes to rest
  }
}

TEST(Pointers, handlerThatDestroysItsObject) {
  Headless game;
  auto gone = picture("gone", {0, 0}, {100, 100});
  auto button = gone->add<Button>();
  int after = 0;
  // The object, its button and the list of handlers go away while that list is being run. The
  // second handler must be called all the same, and no error may be recorded.
  button->click.add([&] { gone->destroyNow(); });
  button->click.add([&] { ++after; });
  game.step();
  game.tap("gone");
  EXPECT_FALSE(gone);
  EXPECT_EQ(after, 1);
  EXPECT_TRUE(game.errors().empty());
}

TEST(Pointers, selection) {
  Headless game;
  auto first = picture("first", {-200, 0}, {100, 100}), second = picture("second", {200, 0}, {100, 100});
  first->add<Button>();
  second->add<Button>();
  // Covers the whole screen beneath the others. It has no Button, so a tap on it selects nothing
  // and clears what was selected.
  picture("floor", {0, 0}, {1136, 640})->setSiblingIndex(0);
  game.step();
  game.tap("first");
  EXPECT_EQ(Pointers::selected(), first);
  game.tap("second");
  EXPECT_EQ(Pointers::selected(), second);
  game.tap("floor");
  EXPECT_EQ(Pointers::selected(), nullptr);
  Pointers::select(first);
  // Switching the object off must end its selection at once; there is no frame in between.
  first->setActive(false);
  EXPECT_EQ(Pointers::selected(), nullptr);
}

}  // namespace
