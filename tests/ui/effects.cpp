/*
 * Drives small UI widgets one at a time on bare objects, with their fields filled by hand, and
 * compares fills, positions, texts, colours and log lines with expected values. Game puts a
 * CoroutineTaskManager into the scene before a test makes its first widget. The last test needs no
 * widget: it works on plain pixel arrays.
 */
#include "foundation/task_manager.h"
#include "tests/support/test.h"
#include "ui/widgets/backgrounds.h"
#include "ui/widgets/colours.h"
#include "ui/widgets/gauge_frame.h"
#include "ui/widgets/tip_view.h"

namespace {

struct Game : Headless {
  Game() { Object::create("tasks")->add<CoroutineTaskManager>(); }
};

Ref<Object> element(std::string_view name = "element") { return Object::create(name, {}, true); }

}  // namespace

TEST(GaugeFrames, followTheirValue) {
  Game game;
  auto gauge = element()->add<GaugeFrame>();
  gauge->bar = element()->add<Image>();
  gauge->bar->kind = Image::Filled;
  gauge->tail.Assign(element());
  gauge->decorationCache.Assign(element());
  gauge->decoration = gauge->decorationCache.gameObject->add<Image>();
  gauge->maxWidth = 200, gauge->decorationPaddingStart = 5, gauge->decorationPaddingLast = 7;
  gauge->isActiveTail = gauge->isActiveDecoration = true;
  struct Case {
    // The tail shows only part way along the bar, so it is hidden at 0 as well as at 1.
    float value, stored;
    bool tail, decoration;
    // The width is 200 times the value plus the start padding, with the last padding added only at
    // the full value: 100 + 5 = 105, but 200 + 5 + 7 = 212. NaN is stored as 0 and hides the
    // decoration, whose width stays at 212 from the row before, so the order of the rows matters.
    double decorationWidth;
  } cases[] = {
      {0.5f, 0.5f, true,  true,  105},
      {1.5f, 1,    false, true,  212},
      {NAN,  0,    false, false, 212},
      {0.1f, 0.1f, true,  true,  25 },
  };
  for (auto& c : cases) {
    gauge->SetValue(c.value);
    EXPECT_EQ(gauge->Value(), c.stored);
    EXPECT_EQ(gauge->bar->fillAmount, c.stored);
    EXPECT_EQ(gauge->tail.gameObject->activeSelf(), c.tail) << c.value;
    EXPECT_EQ(gauge->decoration->object()->activeSelf(), c.decoration) << c.value;
    EXPECT_NEAR(gauge->decoration->object()->rect().width, c.decorationWidth, 1e-4) << c.value;
  }
  // The last row left the value at 0.1, and 200 * 0.1 = 20.
  EXPECT_NEAR(gauge->tail.gameObject->localPosition().x, 20, 1e-4);

  // Wherever the tail is anchored.
  auto frame = element();
  frame->setSizeDelta({200, 30});
  for (auto& part : {gauge->bar->object(), gauge->tail.gameObject}) part->setParent(frame);
  // Anchored to a corner of the frame, the tail must still stand 200 * 0.75 = 150 from the bar.
  gauge->tail.gameObject->setAnchorMin({0, 0});
  gauge->tail.gameObject->setAnchorMax({0, 0});
  gauge->SetValue(0.75);
  EXPECT_NEAR(gauge->tail.gameObject->localPosition().x, gauge->bar->object()->localPosition().x + 150, 1e-4);
}

TEST(Tips, oneLoopAtATime) {
  Game game;
  auto tip = element()->add<TipView>();
  tip->message = element()->add<Label>();
  int asked = 0;
  auto next = [&] { return fmt::format("tip {}", ++asked); };
  tip->Setup(1, 1, next);
  EXPECT_FALSE(tip->IsActivate());
  tip->Setup(1, 1, next);  // replaces the first
  game.run(1.1);
  EXPECT_TRUE(tip->IsActivate());
  // Three by now and two more in the next 2 seconds: the count grows by one a second, as from a
  // single loop. Had the first loop gone on beside the second, four would have been added.
  EXPECT_EQ(asked, 3);
  game.run(2);
  EXPECT_EQ(asked, 5);
  EXPECT_EQ(tip->message->text, "tip 5");
  tip->Setup(1, 0, [] { return ""; });
  // Stopped before its first second has passed, the loop must not activate the tip later on.
  tip->Stop();
  game.run(2);
  EXPECT_FALSE(tip->IsActivate());
  tip->Setup(0.5, 0, [] { return ""; });
  game.run(1);
  EXPECT_TRUE(tip->IsActivate());
  EXPECT_EQ(tip->message->text, "tip 5");  // an empty tip leaves the last one
}

TEST(Slideshow, goesOnWithWhateverListItHas) {
  Game game;
  auto view = element()->add<ChangeBackgroundView>();
  view->dissolve = element()->add<DissolveComponent>();
  view->dissolve->material = Material::create("Unlit/Dissolve");
  view->anim = element()->add<Animation>();
  auto shown = [&](std::string_view which) {
    return std::get<Shared<Texture>>(view->dissolve->material->values.find(which)->second);
  };
  std::vector<Shared<Texture>> pictures;
  for (int i = 0; i < 5; ++i) pictures.push_back(Texture::create(1, 1));
  view->Play(pictures, 1);
  EXPECT_EQ(shown("_1stTex"), pictures[0]);
  game.run(4.5);
  // The index is that of the incoming picture, while the one before it still fills the first slot.
  EXPECT_EQ(view->index, 4);
  EXPECT_EQ(shown("_1stTex"), pictures[3]);
  EXPECT_EQ(shown("_2ndTex"), pictures[4]);
  // The list shrinks to two entries while the index stands at 4, so it has to come back inside the
  // new list.
  view->Play({pictures[0], pictures[1]}, 1);
  game.run(1.5);
  EXPECT_EQ(view->index, 1);
  // With no pictures there is nothing to go on to, and the index stays where it was.
  view->Play({}, 1);
  game.run(3);
  EXPECT_EQ(view->index, 1);
}

TEST(Colours, followersTakeAnAnimatedColourInTheSameFrame) {
  Game game;
  auto animation = element()->add<ColorAnimation>();
  // Switched off while the fields are filled, so that the graphic and its followers are in place
  // when it is switched on.
  animation->setEnabled(false);
  animation->graphic = element()->add<Image>();
  animation->colorFollowers = {element()->add<Image>()};
  animation->colorFollowers[0]->color = {0, 0, 1};
  // The follower keeps its own blue and takes just the 0.5 from the red graphic.
  animation->alphaOnly = true;
  animation->setEnabled(true);
  animation->graphic->color = {1, 0, 0, 0.5f};
  game.step();
  EXPECT_EQ(animation->colorFollowers[0]->color, Color(0, 0, 1, 0.5f));
}

TEST(Colours, byKey) {
  Game game;
  using C = ChangeColorComponent;
  auto colours = element("colours")->add<C>();
  auto image = element()->add<Image>();
  auto light = element()->add<Light>();
  // The field name hue is not found on the light and is logged like a missing script. The index in
  // a message counts from 0 over the whole list, not within one key.
  colours->items = {
      {"a", C::Graphic, image, {},    ""     },
      {"a", C::Script,  {},    light, "color"},
      {"a", C::Script,  {},    light, "hue"  },
      {"b", C::Graphic, {},    {},    ""     }
  };
  std::vector<std::string> log;
  Delegate<void(LogLevel, const std::string&, const std::string&)> listener =
      [&](LogLevel, const std::string& text, const std::string&) { log.push_back(text); };
  Log::written.add(listener);
  colours->SetColor("a", {255, 0, 0, 255});
  colours->SetColor("b", {255, 0, 0, 255});
  // The listener holds log by reference, so it has to be removed before log goes out of scope.
  Log::written.remove(listener);
  EXPECT_EQ(image->color, Color(1, 0, 0));
  EXPECT_EQ(light->color, Color(1, 0, 0));
  EXPECT_EQ(log, (std::vector<std::string>{"QUARV: Script is null : colours, index : 2",
                                           "QUARV: Graphic is null : colours, index : 3"}));
}

TEST(ImageMerger, blocks) {
  using namespace ImageMerger;
  Headless game;
  Color32 red{200, 0, 0, 255}, clear{0, 200, 0, 0}, half{0, 200, 0, 128}, blue{0, 0, 200, 9};
  Pixels to(9, red);  // 3 x 3
  // The block starts at column 1 of row 1, which is pixel 1 * 3 + 1 = 4. This is a plain copy, so
  // the fully clear pixel replaces the red too.
  SetPixels32_src32(to, 3, 1, 1, 2, 1, {blue, clear}, 0, 0, 2);
  EXPECT_EQ(to[4], blue);
  EXPECT_EQ(to[5], clear);
  EXPECT_EQ(to[8], red);
  to.assign(3, red);
  SetPixels32_AlphaBlending_src32_NoDestAlpha(to, 3, 0, 0, 2, 1, {clear, half}, 0, 0, 2);
  EXPECT_EQ(to[0], red);
  // An alpha of 128 leaves 200 * 127 / 255 = 99.6 of the red, cut to 99, and adds 100.4 of the
  // green, cut to 100.
  EXPECT_EQ(to[1], (Color32{99, 100, 0, 255}));
  auto before = to;
  // Column 2 plus a width of 2 passes the row's end at 3, so the whole block is refused with one
  // logged error.
  SetPixels32_src24(to, 3, 2, 0, 2, 1, {blue, blue}, 0, 0, 2);  // one column too many
  EXPECT_EQ(to, before);
  EXPECT_EQ(game.errors().size(), 1u);
}
