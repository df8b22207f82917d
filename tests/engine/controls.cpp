/*
 * Works buttons, toggles, accordions and sliders by taps, drags and direct calls, and checks their
 * state, their look and what their listeners are told. control() puts the control on a picture, so
 * that a touch has something to hit. Layout and fades need time, so the tests step or run the game
 * before they measure. Toggles, accordions and their groups depend on each other: turning one on
 * can turn another off, and an accordion's height follows from that.
 */
#include "tests/support/picture.h"

namespace {

template <class T>
Ref<T> control(std::string_view name, Vec2 middle, Vec2 size = {100, 60}, Ref<Object> parent = {}) {
  return picture(name, middle, size, parent)->add<T>();
}

// Keeps the button's usual behaviour and writes down each state it is asked to show, as a number,
// with "!" where it is to appear at once.
class RecordingButton : public Button {
 public:
  std::string shown;
  void showState(State state, bool instant) override {
    Super::showState(state, instant);
    shown += fmt::format("{}{}{}", shown.empty() ? "" : " ", int(state), instant ? "!" : "");
  }
  FIELDS(RecordingButton, Button)
};
COMPONENT(RecordingButton)

TEST(Button, states) {
  Headless game;
  auto button = control<RecordingButton>("button", {0, 0});
  button->colors[Button::Pressed] = {0.5f, 0.4f, 0.3f, 1};
  button->colors[Button::Disabled] = {0, 0, 0, 0.5f};
  button->colorMultiplier = 2;
  button->lettering = picture("word", {0, 200}, {10, 10})->get<Image>();
  int clicks = 0;
  button->click.add([&] { ++clicks; });
  game.step();

  game.touch(0, TouchPhase::Began, screenMiddle);
  game.step();
  // Long enough for the fade to end; the tint is then the colour times the multiplier: 0.5 * 2 = 1
  // and 0.4 * 2 = 0.8.
  game.run(0.2);
  Color tint = button->target->drawnTint();
  EXPECT_NEAR(tint.r, 1, 1e-6);
  EXPECT_NEAR(tint.g, 0.8, 1e-6);
  EXPECT_EQ(button->target->color, Color());  // what the screen has set stays
  game.touch(0, TouchPhase::Ended, screenMiddle);
  game.step();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(button->lettering->drawnTint(), Color());
  button->setInteractable(false);
  // A disabled button takes no click and shows no pressed state.
  game.tap("button");
  game.run(0.2);
  EXPECT_EQ(clicks, 1);
  EXPECT_LT(button->lettering->drawnTint().r, 0.7);  // quieter, and still to be read
  EXPECT_EQ(button->lettering->drawnTint().a, 1);
  button->setInteractable(true);
  button->object()->setActive(false);
  button->object()->setActive(true);
  // At once as it appears, 2 while held, 3 after release, 4 disabled, 0 enabled again, and at once
  // when its object comes back.
  EXPECT_EQ(button->shown, "0! 2 3 4 0 0!");
}

TEST(Button, fadesOnlyWhatWasSeen) {  // what is disabled as it appears would flash
  Headless game;
  auto button = control<RecordingButton>("button", {0, 0});
  button->setInteractable(false);
  // From this step on the button counts as seen: the change before it came at once, the one after
  // it fades.
  game.step();
  button->setInteractable(true);
  EXPECT_EQ(button->shown, "0! 4! 0");
}

TEST(Button, spriteSwapKeepsWhatTheScreenHasSet) {
  Headless game;
  auto button = control<Button>("button", {0, 0});
  auto image = button->object()->get<Image>();
  auto usual = std::make_shared<Sprite>(), other = std::make_shared<Sprite>(), pressed = std::make_shared<Sprite>();
  image->sprite = usual;
  button->transition = Button::SpriteSwap;
  button->sprites[Button::Pressed] = pressed;
  // The second round sets another sprite between two presses, so a button that remembered its
  // first sprite for good would put back the wrong one.
  for (auto& now : {usual, other}) {
    image->sprite = now;
    game.touch(0, TouchPhase::Began, screenMiddle);
    game.step();
    EXPECT_EQ(image->sprite, pressed);
    game.touch(0, TouchPhase::Ended, screenMiddle);
    game.step();
    EXPECT_EQ(image->sprite, now);
  }
}

// A group of three tabs side by side and a record of what they tell. The record stands before the
// game and so outlives it, because the handlers write into it.
struct Tabs {
  std::string told;  // "0+" went on, "1-" went off
  Headless game;
  Ref<ToggleGroup> group = Object::create("group")->add<ToggleGroup>();
  std::vector<Ref<Toggle>> tabs;

  explicit Tabs(bool mayBeNone) {
    group->mayBeNone = mayBeNone;
    for (int i = 0; i < 3; ++i) {
      tabs.push_back(control<Toggle>(std::to_string(i), {i * 200.0 - 200, 0}));
      // Added before the group takes the tab in, so a choice the group makes by itself is heard
      // too, as "0+".
      tabs[size_t(i)]->changed.add([this, i](bool on) { told += std::to_string(i) + (on ? "+" : "-"); });
      tabs[size_t(i)]->setGroup(group);
    }
  }
  std::string states() const {
    std::string s;
    for (auto& tab : tabs) s += tab->isOn() ? '1' : '0';
    return s;
  }
};

TEST(ToggleGroup, keepsOneOn) {
  struct Case {
    bool mayBeNone;
    std::string_view actions, states, told;  // actions: "t" tap, "+" set on, "-" set off, ">" without telling; a tab
  } cases[] = {
      {false, "",      "100", "0+"        },
      {true,  "",      "000", ""          },
      {false, "t1",    "010", "0+0-1+"    },
      {false, "t0 t0", "100", "0+"        },
      {true,  "t0 t0", "000", "0+0-"      },
      {false, "+2 +1", "010", "0+0-2+2-1+"},
      {false, "-0",    "100", "0+"        },
      {true,  "+1 -1", "000", "1+1-"      },
      {false, ">2",    "001", "0+"        },
  };
  for (auto& c : cases) {
    Tabs t(c.mayBeNone);
    t.game.step();
    // An action is two characters and a space, so the next one starts three further on and its tab
    // is the digit after the sign.
    for (size_t i = 0; i < c.actions.size(); i += 3) {
      auto& tab = t.tabs[size_t(c.actions[i + 1] - '0')];
      if (c.actions[i] == 't')
        t.game.tap(tab->object()->name);
      else
        tab->set(c.actions[i] != '-', c.actions[i] != '>');
    }
    // A group that must have one on refuses to let its last tab go: "-0" and a second tap change
    // nothing and tell nothing.
    EXPECT_EQ(t.states(), c.states) << c.actions;
    // The old tab is told off before the new one is told on, as in "2-1+". With ">" both changes
    // stay untold.
    EXPECT_EQ(t.told, c.told) << c.actions;
  }
}

TEST(ToggleGroup, knowsWhatIsShown) {
  Tabs t(false);
  t.tabs[1]->set(true);
  t.tabs[1]->object()->setActive(false);
  t.game.step();
  EXPECT_EQ(t.states(), "110");  // the hidden one keeps its state, another one is the choice
  t.tabs[1]->object()->setActive(true);
  // Shown again, the tab still has its state and takes the choice back from tab 0.
  EXPECT_EQ(t.states(), "010");

  // A screen may take the others out first, and count the hidden one in.
  t.group->remove(t.tabs[0]);
  t.group->remove(t.tabs[2]);
  t.tabs[1]->object()->setActive(false);
  t.game.step();
  // With the others taken out there is no tab left to choose in place of the hidden one.
  EXPECT_EQ(t.states(), "010");
  t.tabs[2]->object()->setActive(false);
  t.group->add(t.tabs[1]);
  t.tabs[2]->object()->setActive(true);
  t.game.step();
  // The hidden tab was counted in by hand, so it remains the choice and tab 2 does not go on as it
  // appears.
  EXPECT_EQ(t.states(), "010");
  // Tab 0 was taken out of the group, yet a tap on it still turns tab 1 off.
  t.game.tap("0");
  EXPECT_EQ(t.states(), "100");
}

TEST(Accordion, heightFollowsState) {
  Headless game;
  auto section = control<Accordion>("section", {0, 200}, {300, 300});
  // Held by its top edge, the section grows downwards.
  section->object()->setPivot({0.5, 1});
  section->closedHeight = 60;
  // Fixes a child to the section's top edge, `top` units below it, so it stays put while the
  // height changes.
  auto place = [&](std::string_view name, double top, double height) {
    auto child = picture(name, {0, -top}, {300, height}, section->object());
    child->setAnchorMin({0.5, 1});
    child->setAnchorMax({0.5, 1});
    child->setPivot({0.5, 1});
    return child;
  };
  place("header", 0, 60);
  auto entries = place("entries", 60, 100);
  auto height = [&] { return section->object()->rect().height; };

  section->set(false);
  // Brings the look in line with the state without animating, so the height is right after one
  // step.
  section->showOn(true);
  game.step();
  EXPECT_EQ(height(), 60);
  game.tap("section/header");
  game.run(0.1);
  // Still on its way from 60 to 160, which is the lower edge of the entries: 60 + 100.
  EXPECT_GT(height(), 60);
  EXPECT_LT(height(), 160);
  game.run(0.5);
  EXPECT_EQ(height(), 160);

  section->setHeight(-1);
  // A height below the closed one is raised to it.
  EXPECT_EQ(height(), 60);
  entries->setSizeDelta({300, 250});
  section->animates = false;
  section->showOn(false);
  // The open height is measured anew from the children, 60 + 250, not remembered from the last
  // time.
  EXPECT_EQ(height(), 310);
  section->set(false);
  EXPECT_EQ(height(), 60);
}

// A menu as the game's screens build it: sections in a column, one of them open, each with a column of entries.
TEST(Accordion, menuOfSections) {
  Headless game;
  auto menu = picture("menu", {0, 0}, {300, 600});
  menu->add<LayoutGroup>()->spacing = {0, 10};
  auto group = menu->add<ToggleGroup>();
  std::vector<Ref<Accordion>> sections;
  for (int entries : {3, 2}) {
    auto section = picture(std::to_string(entries), {0, 0}, {300, 70}, menu);
    section->setActive(false);  // until its values are there, as in a layout
    section->add<Mask>();
    section->add<LayoutGroup>();
    picture("header", {0, 0}, {300, 70}, section);
    for (int i = 0; i < entries; ++i) picture("entry", {0, 0}, {300, 52}, section);
    sections.push_back(section->add<Accordion>());
    sections.back()->closedHeight = 70;
    sections.back()->setGroup(group);
    section->setActive(true);
  }
  auto place = [&](size_t i) {
    Rect box = sections[i]->object()->rect();
    // The menu is 600 high around the middle, so its top lies at 300, which is 320 - 20.
    return Vec2{320 - (sections[i]->object()->position().y + box.yMax()) - 20, box.height};  // below the menu's top
  };
  game.run(1);
  EXPECT_EQ(place(0), (Vec2{0, 70 + 3 * 52}));
  // Below the open first section of 226 units and the spacing of 10, the second starts at 236.
  EXPECT_EQ(place(1), (Vec2{70 + 3 * 52 + 10, 70}));
  // Sections are named by their number of entries, so this is the second one. Opening it closes
  // the first through the group, and the column moves it up to 80.
  game.tap("2/header");
  game.run(1);
  EXPECT_EQ(place(0), (Vec2{0, 70}));
  EXPECT_EQ(place(1), (Vec2{80, 70 + 2 * 52}));
}

TEST(Slider, followsTheFinger) {
  struct Case {
    Vec2 size;
    float least, most;
    bool whole;
    // The value is the finger's share of the length: 100 of 400 from the middle is 0.75. A slider
    // taller than wide counts from the bottom. 33 gives 5.825, rounded to 6, though the finger
    // ends up beside the slider; 900 stops at the most.
    Vec2 from, to;  // from the middle of the slider
    float expected;
  } cases[] = {
      {{400, 40}, 0,  1,  false, {-200, 0}, {100, 0},  0.75f  },
      {{400, 40}, 0,  10, true,  {0, 0},    {33, 50},  6      },
      {{400, 40}, -1, 1,  false, {0, 0},    {900, 0},  1      },
      {{40, 400}, 0,  1,  false, {0, 0},    {0, -100}, 0.25f  },
      {{400, 40}, 0,  1,  false, {0, 0},    {3, 0},    0.5075f}, // follows at once, without a threshold
  };
  for (auto& c : cases) {
    Headless game;
    auto slider = control<Slider>("slider", {0, 0}, c.size);
    slider->least = c.least, slider->most = c.most, slider->whole = c.whole;
    game.step();
    game.drag(screenMiddle + c.from, screenMiddle + c.to);
    EXPECT_FLOAT_EQ(slider->value(), c.expected);
  }
}

TEST(Slider, handleIsHeldWhereItWasTouched) {
  Headless game;
  auto slider = control<Slider>("slider", {0, 0}, {400, 40});
  slider->handle = picture("handle", {0, 0}, {40, 40}, slider->object());
  std::vector<float> told;
  slider->changed.add([&](float v) { told.push_back(v); });
  slider->set(0.5f);
  game.step();
  game.drag(screenMiddle + Vec2{10, 0}, screenMiddle + Vec2{110, 0}, 1.0 / 60);
  // The handle is touched 10 beside its middle and keeps that distance: 100 further is 0.25 more,
  // not 0.775. Touching it alone tells nothing.
  EXPECT_EQ(told, (std::vector<float>{0.5f, 0.75f}));
  EXPECT_DOUBLE_EQ(slider->handle->position().x - slider->object()->position().x, 100);
}

}  // namespace
