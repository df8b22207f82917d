/*
 * Checks how sizes, cameras and layout elements follow a screen whose shape differs from the 1136
 * × 640 design. Many cases set a screen, build an element switched off with made, fill in its
 * fields and only then activate it, because that is when it reads them. Others change the screen
 * or the parent afterwards and let frames pass to see the element follow. Expected sizes are in
 * design units, not in pixels.
 */
#include "foundation/event_bus.h"
#include "foundation/task_manager.h"
#include "tests/support/test.h"
#include "ui/screen/bezel.h"
#include "ui/screen/followers.h"
#include "ui/screen/multi_applicable.h"
#include "ui/screen/screen_helper.h"
#include "ui/screen/two_d_system.h"

namespace {

using H = ScreenHelper;

// The caller has to activate the object itself once the fields are set. Without layout the element
// has no size to change, only a scale.
template <class T>
Ref<T> made(bool layout = true) {  // before it is created, as a layout would set it
  auto object = Object::create("element", {}, layout);
  object->setActive(false);
  return object->add<T>();
}

void expectNear(Vec2 seen, Vec2 expected, double by = 0.01) {
  EXPECT_NEAR(seen.x, expected.x, by);
  EXPECT_NEAR(seen.y, expected.y, by);
}

}  // namespace

TEST(ScreenShape, tellsHowTheDeviceDiffersFromTheDesign) {
  // One side of the design is kept and the other follows the screen: 640 × 2340 / 1080 = 1386.67,
  // which is 1387 as the extended size, while the whole screen gets one unit more, 1387.67. On
  // 2048 × 1536 it is the height that grows, 1136 × 3 / 4 = 852. The camera shows the full design
  // width, so its size is half the matching height: 1136 × 1080 / 2340 / 2 = 262.15.
  struct Case {
    int width, height;
    H::ScreenType type;
    bool isEnabled;
    H::SizeType size;
    Vec2 extended, whole;
    double cameraSize;
  } cases[] = {
      {2560, 1440, H::ratio_16v9,   false, H::Invalid,    {1136, 640}, {1136, 640},    319.5 },
      {2340, 1080, H::ratio_19_5v9, true,  H::Horizontal, {1387, 640}, {1387.67, 640}, 262.15},
      {2048, 1536, H::ratio_4v3,    true,  H::Vertical,   {1136, 852}, {1136, 853},    426   },
      {1920, 1200, H::ratio_16v10,  true,  H::Vertical,   {1136, 710}, {1136, 711},    355   },
      {1000, 540,  H::ratio_16v9,   false, H::Invalid,    {1136, 640}, {1186.19, 640}, 306.72},
      {1000, 440,  H::Unkwoun,      false, H::Horizontal, {1455, 640}, {1455.55, 640}, 249.92},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} x {}", c.width, c.height));
    Headless game;
    game.setScreen(c.width, c.height);
    EXPECT_EQ(H::GetScreenRatio(), c.type);
    EXPECT_EQ(H::IsEnableResolution(), c.isEnabled);
    EXPECT_EQ(H::GetSizeType(), c.size);
    expectNear(H::GetCurrentScreenSize(), c.extended);
    if (c.width != 2560) expectNear(H::GetScreenPosition(), c.whole);

    auto system = made<_2DSystem>();
    system->camera = Object::create("camera")->add<Camera>();
    system->manualWidth = 1136, system->manualHeight = 640;
    system->object()->setActive(true);
    EXPECT_NEAR(system->camera->size, c.cameraSize, 0.01);
    EXPECT_EQ(_2DSystem::Camera(), system->camera);
  }
  // The games of the loop are gone, and no system may be remembered from them.
  EXPECT_EQ(_2DSystem::ManialWidth(), 0);
}

TEST(ScreenShape, extendsSizes) {
  Headless game;
  game.setScreen(2048, 1536);
  Vec2 size;
  H::ConvertExtendSize({100, 60}, size);
  // The height grows with the screen, 60 × 852 / 640 = 79.875, and the width is made from it at 16
  // to 9, which gives 142; the 100 passed in plays no part.
  expectNear(size, {60 * 852 / 640.0 * 16 / 9, 60 * 852 / 640.0});
  H::ConvertExtendSize({100, 60}, size, H::Vertical);
  EXPECT_EQ(size, (Vec2{100, 60}));
  EXPECT_EQ(H::CalcResolutionWithAspectRatio({1000, 500}, 0.5, 2), (Vec2{1000, 500}));
  EXPECT_EQ(H::CalcResolutionWithAspectRatio({1000, 500}, 1, 0), (Vec2{1000, 1000}));
}

TEST(ScreenShape, fewerPixelsKeepTheDevicesShape) {
  Headless game;
  game.setScreen(2340, 1080);
  ScreenReducer::ResetResolution(-1);
  EXPECT_EQ(Screen::width(), 2340);
  ScreenReducer::Resolutions = {
      {1280, 720 },
      {2560, 1440}
  };
  ScreenReducer::ResetResolution(1);  // would not reduce anything
  ScreenReducer::ResetResolution(2);  // there is none
  EXPECT_EQ(Screen::width(), 2340);
  ScreenReducer::ResetResolution(0);
  // The shape of the device is kept, halfway between two fits: 720 high would be 1560 wide and
  // 1280 wide would be 590.8 high, and the middles are 1420 and 655.
  EXPECT_EQ(Screen::width(), 1420);
  EXPECT_EQ(Screen::height(), 655);
  ScreenReducer::ResetResolution(-1);
  EXPECT_EQ(Screen::width(), 2340);
  EXPECT_EQ(Screen::height(), 1080);
  game.setScreen(1560, 720);  // the player has changed the window
  // Going back must not bring up the 2340 remembered from before the window changed.
  ScreenReducer::ResetResolution(-1);
  EXPECT_EQ(Screen::width(), 1560);
}

TEST(ScreenShape, fieldOfViewKeepsTheDesignInSight) {
  Headless game;
  // The second screen has the same shape as 1136 × 640 but twice its pixels, so the angle depends
  // on the size and not on the shape alone.
  for (bool isDesign : {true, false}) {
    if (!isDesign) game.setScreen(2272, 1280);
    auto fov = made<CameraFOV>(false);
    fov->cam = fov->object()->add<Camera>();
    fov->cam->fieldOfView = 50;
    fov->object()->setActive(true);
    game.step();
    EXPECT_NEAR(fov->cam->fieldOfView, isDesign ? 50 : 26, 0.01);
  }
}

TEST(ScreenShape, changeIsAnnouncedOnce) {
  Headless game;
  Object::create("tasks")->add<CoroutineTaskManager>();
  auto checker = Object::create("checker")->add<ScreenResolutionChecker>();
  checker->setEnabled(false);
  checker->setEnabled(true);  // a second task watches the same size
  std::vector<Vec2> told;
  using Sizes = BroadcastTunnel<std::string, Vec2>;
  Sizes::Receiver receiver = [&](Vec2 size) { told.push_back(size); };
  Sizes::Add(EventKeys::ScreenResolution, receiver);
  game.run(2.5);
  EXPECT_TRUE(told.empty());
  game.setScreen(1000, 500);
  game.run(2.5);
  EXPECT_EQ(told, std::vector<Vec2>({
                      {1000, 500}
  }));
  Sizes::Remove(EventKeys::ScreenResolution, receiver);
}

TEST(ScreenFollowers, takeTheScreensSize) {
  using R = ResolutionInspection;
  // The Auto rule for a plain element sets only the side that the screen leaves at its design
  // size, the height on a wide screen and the width on a tall one. Half sizes keep the sign of the
  // old scale, so a mirrored element stays mirrored: -1387.67 / 2 = -693.83. Full sizes replace
  // the sign as well. Layout elements ignore the half rules and stay at 100 × 100.
  struct Case {
    R::ChangeType rule;
    Vec2 wide, tall;            // size of a layout element on 2340 x 1080 and on 2048 x 1536
    Vec2 plainWide, plainTall;  // scale of a plain one that is mirrored: (-2, 3)
  } cases[] = {
      {R::Invalid,        {100, 100},     {100, 100},  {-2, 3},        {-2, 3}      },
      {R::Auto,           {1136, 640},    {1136, 640}, {-2, 640},      {1136, 3}    },
      {R::Fixed_All,      {1387.67, 640}, {1136, 853}, {1387.67, 640}, {1136, 853}  },
      {R::Fixed_Width,    {1387.67, 100}, {1136, 100}, {1387.67, 3},   {1136, 3}    },
      {R::Fixed_Height,   {100, 640},     {100, 853},  {-2, 640},      {-2, 853}    },
      {R::HalfSize_Auto,  {100, 100},     {100, 100},  {-2, 320},      {-568, 3}    },
      {R::HalfSize_Fixed, {100, 100},     {100, 100},  {-693.83, 320}, {-568, 426.5}},
      {R::MaxSize,        {1514, 852},    {1514, 852}, {1514, 852},    {1514, 852}  },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(int(c.rule));
    for (bool isWide : {true, false}) {
      Headless game;
      isWide ? game.setScreen(2340, 1080) : game.setScreen(2048, 1536);
      auto layout = made<R>(), plain = made<R>(false);
      layout->mChangeType = plain->mChangeType = c.rule;
      plain->object()->setLocalScale({-2, 3, 1});
      layout->object()->setActive(true);
      plain->object()->setActive(true);
      expectNear(layout->object()->sizeDelta(), isWide ? c.wide : c.tall);
      Vec3 scale = plain->object()->localScale();
      expectNear({scale.x, scale.y}, isWide ? c.plainWide : c.plainTall);
      EXPECT_EQ(scale.z, 1);
    }
  }
}

TEST(ScreenFollowers, aPictureBehindEverythingKeepsItsShape) {
  // The picture keeps 1136 to 640 and grows until both sides are covered. At 2340 × 1080 the width
  // decides, 1386.67 × 640 / 1136 = 781.22; at 2048 × 1536 the height does, 852 × 1136 / 640 =
  // 1512.3.
  struct Case {
    int width, height;
    Vec2 expected;
  } cases[] = {
      {1136, 640,  {1136, 640}      },
      {2340, 1080, {1386.67, 781.22}},
      {1320, 720,  {1173.33, 661.03}},
      {2048, 1536, {1512.3, 852}    },
  };
  Headless game;
  auto cover = made<ScreenCover>();
  cover->object()->setActive(true);
  for (auto& c : cases) {
    game.setScreen(c.width, c.height);
    game.step();  // at once: a growing window shows no edges
    expectNear(cover->object()->sizeDelta(), c.expected);
  }
}

TEST(ScreenFollowers, contentsGrowWithTheRoomAboveThem) {
  // The contents keep their height of 200 and are scaled to the room: 300 / 200 = 1.5, and a width
  // of 900 / 1.5 = 600 then fills it. The last row returns to scale 1, so one scale must not build
  // on the one before.
  struct Case {
    Vec2 room, size;
    double scale;
  } cases[] = {
      {{900, 200}, {900, 200}, 1  },
      {{900, 300}, {600, 200}, 1.5},
      {{600, 300}, {400, 200}, 1.5},
      {{900, 200}, {900, 200}, 1  },
  };
  Headless game;
  auto room = Object::create("room", {}, true);
  auto contents = made<GrowingContents>()->object();
  contents->setParent(room);
  contents->setSizeDelta({50, 200});
  contents->setActive(true);
  for (auto& c : cases) {
    room->setSizeDelta(c.room);
    game.step();
    expectNear(contents->sizeDelta(), c.size);
    EXPECT_DOUBLE_EQ(contents->localScale().x, c.scale);
    EXPECT_DOUBLE_EQ(contents->localScale().y, c.scale);
  }
}

TEST(ScreenFollowers, anchorsAndSafeArea) {
  Headless game;
  game.setScreen(2048, 1536);
  auto anchor = made<ZVSAnchor>();
  anchor->anchorPosition = ZVSAnchor::Bottom_Right;
  anchor->offset = {-20, 30};
  anchor->object()->setActive(true);
  Vec3 at = anchor->object()->localPosition();
  // The lower right corner is at 568 and -426.5, half of 1136 × 853, and the offset is added to
  // it.
  expectNear({at.x, at.y}, {548, -396.5});

  game.setScreen(2400, 1080, {100, 0, 2300, 1080});
  auto padding = made<CanvasPadding>();
  padding->object()->setActive(true);
  game.step();
  expectNear(padding->object()->anchorMin(), {100 / 2400.0, 0}, 1e-9);
  expectNear(padding->object()->anchorMax(), {2300 / 2400.0, 1}, 1e-9);
}

TEST(ScreenFollowers, turnedPanelFillsItsParentEachTime) {
  Headless game;
  auto parent = Object::create("parent", {}, true);
  parent->setSizeDelta({400, 200});
  auto panel = Object::create("panel", parent, true);
  panel->setSizeDelta({100, 50});
  auto fit = panel->add<RotatedObjectFitToParent>();
  // Enabling again must not turn the panel a second time. Turned, its 100 × 50 takes up 50 × 100,
  // so 400 / 50 = 8 and 200 / 100 = 2, and the smaller one is used to stay inside. With a parent
  // 100 high that becomes 1, noticed within 1.1 s.
  fit->setEnabled(false);
  fit->setEnabled(true);
  EXPECT_NEAR(panel->rotation().degrees().z, 90, 1e-6);
  EXPECT_EQ(panel->localScale(), Vec3(2, 2, 2));
  parent->setSizeDelta({400, 100});
  game.run(1.1);
  EXPECT_EQ(panel->localScale(), Vec3(1, 1, 1));
}

TEST(ScreenFollowers, frameGrowsAroundAPictureButNeverShrinks) {
  Headless game;
  auto target = Object::create("picture", {}, true), frame = Object::create("frame", {}, true);
  auto convert = Object::create("convert")->add<TargetImageSizeConvert>();
  convert->convertTransform = frame;
  convert->widthConvert = true;
  // A picture 100 wide needs 110 with its padding, no more than the default, so the frame is left
  // as it is. At 200 it needs 210 and grows. The second call passes no picture and measures the
  // earlier one again; the height stays, since only the width is converted.
  convert->paddingWidthValue = 10, convert->defaultWidthValue = 110;
  convert->ConvertImageSize(target);  // 100 wide
  EXPECT_EQ(frame->rect().width, 100);
  target->setSizeDelta({200, 300});
  convert->ConvertImageSize({});
  EXPECT_EQ(frame->rect().width, 210);
  EXPECT_EQ(frame->rect().height, 100);
}

TEST(Bezels, barsBesideTheDesign) {
  // A bar covers half of the spare room and 4 more: (852 - 640) / 2 + 4 = 110. Its length is the
  // design side plus 4. Without spare room it is still 10 thick.
  struct Case {
    int width, height;
    bool atSides;
    int thick, length;
  } cases[] = {
      {2340, 1080, true,  129, 644 },
      {2048, 1536, false, 110, 1140},
      {1136, 640,  false, 10,  1140},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.width);
    Headless game;
    game.setScreen(c.width, c.height);
    auto bezel = made<Bezel>();
    bezel->screenSize = {-568, -320, 1136, 640};
    for (auto bar : {&bezel->left, &bezel->top, &bezel->right, &bezel->bottom})
      *bar = Object::create("bar", bezel->object(), true)->add<Image>();
    bezel->useLeft = bezel->useTop = bezel->useRight = bezel->useBottom = true;
    bezel->object()->setActive(true);
    EXPECT_EQ(bezel->left->object()->activeSelf(), c.atSides);
    EXPECT_EQ(bezel->bottom->object()->activeSelf(), !c.atSides);
    EXPECT_EQ(bezel->bezelMinSize, c.thick);
    EXPECT_EQ(bezel->bezelMaxSize, c.length);
    Rect left = bezel->left->object()->rect();
    // The inner edge meets the design exactly, even where the left bar is switched off.
    EXPECT_NEAR(bezel->left->object()->localPosition().x + left.xMax(), -568, 1e-6);
  }
}

TEST(Bezels, latestOneStaysKnown) {
  Headless game;
  auto first = Object::create("a", {}, true)->add<Bezel>(), second = Object::create("b", {}, true)->add<Bezel>();
  first->object()->destroyNow();
  // The older one must not clear the instance when it goes, as that belongs to the newer one by
  // now.
  EXPECT_EQ(Bezel::Instance(), second);
  second->object()->destroyNow();
  EXPECT_FALSE(Bezel::Instance());
}

TEST(MultiTransforms, applyByNumber) {
  Headless game;
  auto multi = Object::create("element", {}, true)->add<MultiTransform>();
  // The first entry holds the element as it is now, the second starts out blank. Applying the
  // blank one also sets the size to zero, not just the position, and entry 0 brings the 100 × 100
  // back. A number past the end changes nothing and returns false.
  multi->transforms.emplace_back(multi->object());
  multi->transforms.emplace_back();
  multi->transforms[1].position = {5, 6, 7};
  EXPECT_TRUE(multi->Apply(1));
  EXPECT_EQ(multi->object()->sizeDelta(), Vec2{});
  EXPECT_FALSE(multi->Apply(2));
  EXPECT_TRUE(multi->Apply(0));
  EXPECT_EQ(multi->object()->sizeDelta(), (Vec2{100, 100}));
}
