/*
 * Checks widgets that change what a sprite shows: its shape, its part of the texture, its colour,
 * its frame, and how far a gauge is filled. Most tests set fields, run a frame with step() and
 * compare the quads from Drawn() or the fields of the sprite, because many fields take effect in
 * the next frame. Several widgets also write to sprites they don't own, so the tests check who
 * wins when two of them write. The last test needs no frames, as it hands the time to the gauge
 * itself.
 */
#include "tests/widgets/stage.h"
#include "widgets/displays/ui_dynamic_sprite_uv_animation.h"
#include "widgets/displays/ui_frame_animation_gauge.h"
#include "widgets/displays/ui_gauge_normalized_action.h"
#include "widgets/displays/ui_poly_sprite.h"
#include "widgets/displays/ui_sprite_color.h"
#include "widgets/displays/ui_sprite_color_group.h"
#include "widgets/displays/ui_sprite_frame.h"
#include "widgets/displays/ui_sprite_set.h"

namespace {

// Makes a widget of any sprite type. The object's scale serves as the size in pixels, and "s1" is
// the sprite it starts with.
template <class T>
Ref<T> AddTo(Ref<UIPanel> panel, Shared<UIAtlas> atlas, Vec2 size, Vec3 place = {}) {
  auto object = Object::create("made", panel->object());
  object->setLocalPosition(place);
  object->setLocalScale({size.x, size.y, 1});
  auto made = object->add<T>();
  made->SetAtlas(atlas);
  made->SetSpriteName("s1");
  return made;
}

}  // namespace

// --- Sprites of other shapes.

TEST(UIPolySprite, corners) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto plain = stage.AddSprite(panel, "s1", {30, 20, 0}, {40, 20});
  stage.game.step();
  auto rectangle = Drawn();
  // The plain sprite gave the quad to compare with; it goes at once, so that the next one is drawn
  // alone.
  plain->object()->destroyNow();

  auto poly = AddTo<UIPolySprite>(panel, stage.atlas, {40, 20}, {30, 20, 0});
  poly->SetRect();
  stage.game.step();
  EXPECT_EQ(Drawn(), rectangle);
  // The right top corner of 40 by 20 around (30, 20): 30 + 20 and 20 + 10.
  EXPECT_EQ(poly->CurRightTopPos(), Vec2(50, 30));

  // RT moves the right top corner by itself; the other edges stay. The padding of 2 cuts the left
  // of the picture, so u begins at pixel 18 instead of 16 while the place of the quad is kept.
  poly->RT = poly->RT + Vec2{10, 5};
  poly->Padding = {2, 0, 0, 0};
  poly->UpdatePoly();
  stage.game.step();
  auto moved = rectangle;
  moved[0].right += 10;
  moved[0].top += 5;
  moved[0].u = roundEven(18 / 64.0 * 1000);
  EXPECT_EQ(Drawn(), moved);
}

TEST(UIDynamicSprite, whatItShows) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = AddTo<UIDynamicSprite>(panel, stage.atlas, {40, 20});
  auto clip = sprite->object()->add<UIDynamicSpriteUVAnimation>();
  stage.game.step();
  EXPECT_EQ(sprite->OffsetRect, (Rect{16, 0, 16, 8}));

  // A new name resets the part that is shown to the whole of the new sprite, here from pixel 32,
  // which is u 500.
  sprite->SetSpriteName("s2");
  stage.game.step();
  EXPECT_EQ(sprite->OffsetRect, (Rect{32, 0, 16, 8}));
  EXPECT_EQ(Drawn().at(0).u, 500);

  // The clip's rectangle counts in pixels of the whole texture, not of the sprite: 8 of 64 gives
  // 125, although "s2" begins at 32.
  clip->OffsetRect = {8, 0, 4, 8};
  stage.game.step();
  EXPECT_EQ(Drawn().at(0).u, 125);
  // With IsAdvanced on, a new name no longer moves the part that is shown.
  sprite->IsAdvanced = true;
  sprite->SetSpriteName("s3");
  stage.game.step();
  EXPECT_EQ(Drawn().at(0).u, 125);

  // 0.126 of 64 is 8.064, which becomes pixel 8. The upper half in v, from 0.5 to 1, is rows 0 to
  // 16 counted from the top.
  sprite->SetUV({0.126, 0.5, 0.25, 0.5});
  EXPECT_EQ(sprite->OffsetRect, (Rect{8, 0, 16, 16}));  // whole pixels
  sprite->MakePixelPerfect();
  EXPECT_EQ(sprite->object()->localScale(), Vec3(16, 16, 1));
  // Back to the whole of "s3", the name set last.
  sprite->ResetUV_All();
  EXPECT_EQ(sprite->RenderingRect(), (Rect{48, 0, 16, 8}));
}

// A set keeps a sprite for each key and shows those asked for between BeginUpdate() and
// EndUpdate(). Its SpriteMaxCount doesn't limit it, unlike the pool of a batch: here three are
// drawn with a count of 2.
TEST(UISpriteSet, framesOfSprites) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto object = Object::create("set", panel->object());
  auto set = object->add<UISpriteSet>();
  set->Atlas = stage.atlas;
  set->Panel = panel;
  set->SpriteMaxCount = 2;
  set->SpriteNamePrefix = "s";
  set->SpriteNames = {"3", "1"};
  stage.game.step();

  auto show = [&](std::vector<int> keys) {
    set->BeginUpdate();
    // The index key % 2 picks "s3" for even and "s1" for odd keys. A width of 8 around key * 10
    // puts the left edge of key 1 at 6.
    for (int key : keys) set->RenderSprite(key, {key * 10.0, 0}, 8, 4, key % 2, key);
    set->EndUpdate();
    stage.game.step();
    std::vector<std::pair<int, int>> drawn;  // left edge and place in the atlas
    for (auto& quad : Drawn()) drawn.push_back({quad.left, quad.u / 250});
    return drawn;
  };
  using Seen = std::vector<std::pair<int, int>>;
  EXPECT_EQ(show({
                1, 2, 3
  }),
            (Seen{{6, 1}, {16, 3}, {26, 1}}));  // more than planned
  EXPECT_EQ(show({
                2
  }),
            (Seen{{16, 3}}));
  EXPECT_EQ(set->SpriteRenderCount(), 1);
  EXPECT_EQ(show({
                2, 5
  }),
            (Seen{{16, 3}, {46, 1}}));
  // A sprite destroyed by somebody else must not be used again: the next frame has to show the
  // same picture with a new one.
  set->RenderSprite(2, {}, 8, 4, 0, 0)->object()->destroyNow();
  EXPECT_EQ(show({
                2, 5
  }),
            (Seen{{16, 3}, {46, 1}}));
  // The offsets go to left, top, right and bottom here, an order other than in
  // UIBatchSprite::CalcSpriteUV. Columns 16 to 32 become 18 to 30.
  EXPECT_EQ(set->CalcSpriteUV(1, 2, 0, -2, 0), (Rect{18 / 64.0, 0.75, 12 / 64.0, 0.25}));

  // Each call moves on by at most one name. The 0.25 s leave time over, so after only 0.001 s more
  // the name changes again, and then 0.01 s isn't enough.
  auto step = [&](double seconds) {
    stage.game.step(seconds);
    set->BeginUpdate();
    return set->RenderSpriteAutoAnim(2, {}, 8, 4, 10, 0)->SpriteName().Text();
  };
  EXPECT_EQ(step(0.25), "s1");  // one name at a time, however long the frame
  EXPECT_EQ(step(0.001), "s3");
  EXPECT_EQ(step(0.01), "s3");
  // A single name leaves nothing to alternate with, and the call throws.
  set->SpriteNames.resize(1);
  EXPECT_THROW(step(0.01), InvalidOperation);
}

// --- Colours and frames that clips write.

TEST(UISpriteColor, followsAndIsFollowed) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = stage.AddSprite(panel, "s0"), other = stage.AddSprite(panel, "s1");
  auto driver = sprite->object()->add<UISpriteColor>();
  driver->AdditionalWidgets = {other};
  // ForceAlpha is a factor on the alpha: 0.8 * 0.5 gives the 0.4 expected below. The colour itself
  // is passed on as it is.
  driver->Color = {1, 0.5, 0, 0.8f};
  driver->ForceAlpha = 0.5;
  stage.game.step();
  EXPECT_EQ(sprite->color, (Color{1, 0.5, 0, 0.4f}));
  EXPECT_EQ(other->color, sprite->color);
  EXPECT_EQ(Drawn().at(0).color, Color32(sprite->color));  // in the same frame

  driver->ForceAlpha = 1;
  stage.game.step();
  // A colour written to the sprite from outside isn't overwritten: the driver takes it over and
  // hands it to the additional widgets.
  sprite->color = {0, 1, 0, 1};  // somebody else
  stage.game.step();
  EXPECT_EQ(driver->Color, sprite->color);
  EXPECT_EQ(other->color, sprite->color);

  // From here the driver leaves red, green and blue to others and writes the alpha. ForceUpdate()
  // does so within the call, without a frame.
  driver->IsAlphaOnly = true;
  sprite->color = {0, 0, 1, 1};
  driver->SetAlpha(0.25);
  stage.game.step();
  EXPECT_EQ(sprite->color, (Color{0, 0, 1, 0.25}));
  driver->ForceUpdate(1, 1, 1, 0.75);
  EXPECT_EQ(sprite->color, (Color{0, 0, 1, 0.75}));
  EXPECT_EQ(other->Alpha(), 0.75);
}

// The sprite starts as blue with alpha 0.5. AlphaOnly keeps the blue and takes the wanted alpha;
// AlphaHideAnim keeps the blue too but takes the smaller alpha, so 0.9 leaves 0.5 while 0.2 is
// taken.
TEST(UISpriteColorGroup, modes) {
  struct Case {
    bool alphaOnly, hides;
    Color wanted, shown;
  } cases[] = {
      {false, false, {1, 0, 0, 0.9f}, {1, 0, 0, 0.9f}},
      {true,  false, {1, 0, 0, 0.9f}, {0, 0, 1, 0.9f}},
      {false, true,  {1, 0, 0, 0.9f}, {0, 0, 1, 0.5f}}, // alphas only fall
      {false, true,  {1, 0, 0, 0.2f}, {0, 0, 1, 0.2f}},
  };
  for (auto& c : cases) {
    Stage stage;
    auto panel = stage.AddPanel("panel");
    auto sprite = stage.AddSprite(panel, "s0"), ignored = stage.AddSprite(panel, "s1");
    sprite->color = ignored->color = {0, 0, 1, 0.5};
    auto group = panel->object()->add<UISpriteColorGroup>();
    group->Ignores = {ignored};
    group->AlphaOnly = c.alphaOnly;
    group->AlphaHideAnim = c.hides;
    stage.game.step();
    group->Color = c.wanted;
    stage.game.step();
    EXPECT_EQ(sprite->color, c.shown);
    EXPECT_EQ(ignored->color, (Color{0, 0, 1, 0.5}));
  }
}

// The frame is cut towards zero: 2.9 shows "s2" and -0.9 shows "s0". For 4 and -1 there is no
// sprite, and the one before stays. The cases build on each other, so their order matters.
TEST(UISpriteFrame, film) {
  Stage stage;
  auto sprite = stage.AddSprite(stage.AddPanel("panel"), "padded");
  auto film = sprite->object()->add<UISpriteFrame>();
  film->FramePrefix = "s";
  film->IsAutoResize = true;
  struct Case {
    float frame;
    const char* shown;
  } cases[] = {
      {2.9f,  "s2"},
      {4,     "s2"},
      {-1,    "s2"},
      {-0.9f, "s0"},
      {3,     "s3"},
  };
  for (auto& c : cases) {
    film->Current = c.frame;
    stage.game.step();
    EXPECT_EQ(sprite->SpriteName().Text(), c.shown);
  }
}

// --- Gauges.

TEST(UIFrameAnimationGauge, fillingTailAndDecoration) {
  // Both ways of changing the frame, by name or not, must show the same.
  for (bool isByName : {false, true}) {
    Stage stage;
    auto panel = stage.AddPanel("panel");
    auto filling = AddTo<UIDynamicSprite>(panel, stage.atlas, {16, 8}, {100, 5, 0});
    auto strip = AddTo<UIDynamicSprite>(panel, stage.atlas, {16, 8});
    auto tail = stage.AddSprite(panel, "s0", {0, 9, 0});
    auto object = Object::create("gauge", panel->object());
    // The gauge reads its fields when it becomes active, so they have to be set before. It then
    // takes the sprite's width of 16 as the full one.
    object->setActive(false);
    auto gauge = object->add<UIFrameAnimationGauge>();
    gauge->Sprite = filling;
    gauge->FramePrefex = "s";
    gauge->FrameNames = {"2", "3", "1"};
    gauge->FrameSec = 0.1f;
    gauge->IsNameChange = isByName;
    gauge->Tail = WidgetUICache(tail);
    gauge->Decoration = strip;
    gauge->DecorationPaddingStart = 3;
    gauge->DecorationPaddingLast = 2;
    object->setActive(true);
    EXPECT_EQ(gauge->WidthFull, 16);

    // The value is held between 0 and 1, and NaN counts as 0. The tail is shown strictly between
    // empty and full, at the end of the filling. The strip is the filling plus 3 at its start; the
    // 2 for its end are added when the gauge is full: 3 + 8 = 11, but 3 + 16 + 2 = 21.
    struct Case {
      double value, width;
      bool tail;
      double strip;  // 0: hidden
    } cases[] = {
        {0.5,                                      8,  true,  11},
        {1,                                        16, false, 21},
        {7,                                        16, false, 21},
        {0,                                        0,  false, 0 },
        {std::numeric_limits<double>::quiet_NaN(), 0,  false, 0 },
        {0.25,                                     4,  true,  7 },
    };
    for (auto& c : cases) {
      SCOPED_TRACE(c.value);
      gauge->SetValue(c.value);
      stage.game.step();
      EXPECT_EQ(filling->object()->localScale().x, c.width);
      EXPECT_EQ(filling->OffsetRect.width, c.width);
      EXPECT_EQ(tail->Visible(), c.tail);
      if (c.tail) EXPECT_EQ(tail->object()->localPosition(), Vec3(100 + c.width, 9, 0));
      EXPECT_EQ(strip->Visible(), c.strip > 0);
      if (c.strip > 0) EXPECT_EQ(strip->object()->localScale().x, c.strip);
    }

    // A frame lasts until more than 0.1 s have passed, which is the third step of 0.04. The rest
    // is dropped, so changes come at 0.12, 0.24 and 0.36. The sprite's own "s1" stays until the
    // first change, which goes to the second name, "s3". The filling keeps the width for 0.25
    // throughout.
    gauge->Play(0);
    std::vector<std::string> frames;
    for (int i = 0; i < 9; ++i) {
      stage.game.step(0.04);
      gauge->Animate();
      frames.push_back(filling->SpriteName().Text());
      EXPECT_EQ(filling->OffsetRect.width, 4);
    }
    EXPECT_EQ(frames, (std::vector<std::string>{"s1", "s1", "s3", "s3", "s3", "s1", "s1", "s1", "s2"}));
    stage.game.step();
    EXPECT_EQ(filling->OffsetRect, (Rect{32, 0, 4, 8}));
  }
}

// A movement's length goes with its distance: the whole way takes 2 seconds up and 4 down. The
// value follows the elapsed share to the power of 1.5, so a quarter of the time covers an eighth
// of the way.
TEST(UIGaugeNormalizedAction, movements) {
  Headless game;
  auto gauge = Object::create("gauge")->add<UIGaugeNormalizedAction>();
  auto at = [&](double time) {
    gauge->Update(time);
    return gauge->Value();
  };
  EXPECT_TRUE(gauge->Play(0.5, 10));  // a second
  EXPECT_EQ(gauge->State(), UIGaugeNormalizedAction::Add);
  EXPECT_NEAR(at(10.5), 0.5 * std::pow(0.5, 1.5), 1e-6);

  double from = gauge->Value();
  // A new target during a movement starts from the value reached, without a jump.
  EXPECT_TRUE(gauge->Play(0.9, 10.5));  // higher, from where it is
  double length = 2 * (0.9 - from);
  EXPECT_NEAR(at(10.5 + length / 4), from + (0.9 - from) / 8, 1e-6);
  from = gauge->Value();
  EXPECT_TRUE(gauge->Play(0.1, 20));  // and back, more slowly
  EXPECT_EQ(gauge->State(), UIGaugeNormalizedAction::Erase);
  EXPECT_NEAR(at(20 + 4 * (from - 0.1) / 4), from - (from - 0.1) / 8, 1e-6);
  // Long after the end the value is exactly the target, and the movement is over.
  EXPECT_EQ(at(30), 0.1);
  EXPECT_FALSE(gauge->IsAction());

  // Play() returns false when nothing is left to move: the target is already reached, or a length
  // of 0 puts the value there at once.
  EXPECT_FALSE(gauge->Play(0.1, 31));
  gauge->ActionSecTimeFullLengthErase = 0;
  EXPECT_FALSE(gauge->Play(0, 31));
  EXPECT_EQ(gauge->Value(), 0);
  // A negative value is refused with an exception, not held at 0.
  EXPECT_THROW(gauge->SetAction(0.5, -0.5, 31), InvalidOperation);
}
