/*
 * Small scenes are drawn without a window and read back, so that blending, order, masks, cameras
 * and light can be checked by colour. Tests fill the scene through Screen64 and then make a
 * Picture, which draws at that moment; near compares its pixels with a colour worked out by hand.
 * A change to the scene after that shows only in a new Picture. Some tests look elsewhere: at the
 * camera's conversions, the list of draws, the count of allocations, or a file that a tour leaves
 * behind.
 */
#include "engine/gl.h"
#include "engine/picture_files.h"
#include "tests/support/allocations.h"
#include "tests/support/test.h"

// What comes out of the renderer, at chosen pixels of a screen of 64 x 64 whose camera sees one unit a pixel.
namespace {

struct Screen64 {
  Headless game;
  Ref<Camera> camera;

  explicit Screen64(App::Options options = {}) : game(std::move(options)) {
    game.setScreen(64, 64);
    camera = Object::create("camera")->add<Camera>();
    // Half of the height that is seen: 64 units over 64 pixels. The world's origin falls between
    // the pixels 31 and 32, so a mesh 20 wide around it covers the pixels 22 to 41.
    camera->size = 32;
    // Tests below expect this colour where nothing is drawn, and their blended colours are worked
    // out from it.
    camera->background = Color32{50, 100, 150, 255};
  }
  Ref<Object> place(Vec3 at, Vec3 size) {
    auto object = Object::create("thing");
    object->setLocalPosition(at);
    object->setLocalScale(size);
    return object;
  }
  Ref<MeshRenderer> mesh(Shared<Material> material, Vec3 at, Vec3 size) {
    auto renderer = place(at, size)->add<MeshRenderer>();
    renderer->mesh = Mesh::quad();
    renderer->materials = {material};
    return renderer;
  }
};

// One pixel is enough: the colour is the same wherever a mesh samples it, and filtering can't
// change it.
Shared<Texture> plain(Color32 color) {
  auto texture = Texture::create(1, 1);
  texture->setPixels(std::array{color});
  return texture;
}

Shared<Material> material(std::string_view shader, Color32 color) {
  auto made = Material::create(shader);
  made->mainTexture = plain(color);
  return made;
}

}  // namespace

namespace engine {
// It has to be in the namespace of Color32, where googletest looks for it; near uses it for its
// message.
static void PrintTo(const Color32& c, std::ostream* out) { *out << fmt::format("{} {} {} {}", c.r, c.g, c.b, c.a); }
}  // namespace engine

// Blending rounds, so each channel, alpha too, may be off by 2: 127 passes for 125, 128 doesn't.
static testing::AssertionResult near(Color32 seen, Color32 wanted) {
  auto differs = [](int a, int b) { return std::abs(a - b) > 2; };
  if (!differs(seen.r, wanted.r) && !differs(seen.g, wanted.g) && !differs(seen.b, wanted.b) &&
      !differs(seen.a, wanted.a))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << testing::PrintToString(seen) << " instead of "
                                     << testing::PrintToString(wanted);
}

// The screen is drawn and copied when the object is made. Rows count from the bottom, and the
// width of 64 is fixed in the index, so this suits a Screen64 only; coordinates outside of it
// aren't checked.
struct Picture {
  std::vector<Color32> pixels = screenPicture()->pixels();
  Color32 at(int x, int y) const { return pixels[size_t(y * 64 + x)]; }
};

TEST(Pictures, shadersBlendAndClip) {
  constexpr Color32 under{50, 100, 150, 255};
  struct Family {
    std::string name;
    // An alpha of 128 is about a half: 200 * 0.5 + 50 * 0.5 = 125, and at the soft edge 200 * 0.25
    // + 50 * 0.75 = 88. The font's shader takes only alpha from the texture and draws white: 50 +
    // 205 * 0.5 = 152. The last two add to what is there: 50 + 200 * 0.5 = 150, and 50 + 200 = 250
    // without regard to alpha.
    Color32 drawn, softly;  // inside; where the soft edge lets half of it through
  } families[] = {
      // 200 100 40, half opaque, over 50 100 150
      {"Unlit/Transparent Colored",               {125, 100, 95, 255},  {88, 100, 122, 255} },
      {"Unlit/Transparent Colored (Packed)",      {125, 100, 95, 255},  {88, 100, 122, 255} },
      {"Unlit/Transparent Colored (DynamicFont)", {152, 178, 202, 255}, {101, 139, 176, 255}},
      {"Unlit/Transparent SrcAlpha One",          {150, 150, 170, 255}, {100, 125, 160, 255}},
      {"Unlit/Additive Colored",                  {250, 200, 190, 255}, {150, 150, 170, 255}},
  };
  Screen64 screen;
  auto renderer = screen.mesh(nullptr, {}, {64, 64, 1});
  for (auto& family : families)
    for (std::string clip : {"", " (HardClip)", " (AlphaClip)", " (SoftClip)"}) {
      SCOPED_TRACE(family.name + clip);
      auto m = material(family.name + clip, {200, 100, 40, 128});
      renderer->materials = {m};
      if (!clip.empty()) m->textureScale = {4, 4};                   // the middle half of the mesh, from -0.25 to 0.25
      // The middle of the pixel 20 is 11.5 from the centre, which is 11.5 / 64 * 4 = 0.71875 of
      // the way to the clip's edge. The remaining 0.28125 times 16/9 is 0.5.
      m->values["_ClipSharpness"] = Vec4{16 / 9.0, 16 / 9.0, 0, 0};  // 1/2 at the pixel 20
      Picture picture;
      EXPECT_TRUE(near(picture.at(32, 32), family.drawn));
      EXPECT_TRUE(near(picture.at(32, 20), clip == " (SoftClip)" ? family.softly : family.drawn));
      // The clip spans the pixels 16 to 47, so 15 is the first one outside; the mesh itself covers
      // the whole screen.
      EXPECT_TRUE(near(picture.at(32, 15), clip.empty() ? family.drawn : under));
    }
}

// Queue, then order, then farther first, then older first; opaque ones also hide what lies behind them.
TEST(Pictures, orderOfMeshesAndSprites) {
  constexpr Color32 red{255, 0, 0, 255}, green{0, 255, 0, 255};
  // A smaller z is nearer. The earlier queue is drawn first and so ends up below, even with a
  // later order and a nearer place. An opaque mesh is drawn first as well, but leaves its depth:
  // red at z 0 fails behind green at -5, and passes on the same plane. The cutout leaves depth
  // without colour, so the background stays.
  struct Case {
    std::string_view what;
    int queue, order;
    double z;
    std::string_view shader;
    Color32 seen;
  } cases[] = {
      // The older one is red: queue 3000, order 0, at z 0. The younger one:
      {"younger",              3000, 0,  0,  "Unlit/Transparent Colored", green              },
      {"farther",              3000, 0,  5,  "Unlit/Transparent Colored", red                },
      {"farther, later order", 3000, 1,  5,  "Unlit/Transparent Colored", green              },
      {"earlier order",        3000, -1, -5, "Unlit/Transparent Colored", red                },
      {"earlier queue",        2999, 1,  -5, "Unlit/Transparent Colored", red                },
      {"opaque and nearer",    2000, 0,  -5, "Unlit/Texture",             green              },
      {"opaque, same plane",   2000, 0,  0,  "Unlit/Texture",             red                },
      {"only hides",           2000, 0,  -5, "Unlit/Depth Cutout",        {50, 100, 150, 255}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    // A new screen for each case, or the meshes of the case before would take part in the order.
    Screen64 screen;
    screen.mesh(material("Unlit/Transparent Colored", red), {}, {20, 20, 1});
    auto younger = screen.mesh(material(c.shader, green), {0, 0, c.z}, {20, 20, 1});
    younger->order = c.order;
    // The queue belongs to the material, the order to the renderer; this replaces the queue that
    // came with the shader.
    younger->materials[0]->queue = c.queue;
    EXPECT_TRUE(near(Picture().at(32, 32), c.seen));
  }
}

TEST(Pictures, masks) {
  Screen64 screen;
  auto add = [](Ref<Object> parent, Vec2 size, double turned, bool isMask) {
    auto object = Object::create("part", parent, true);
    object->setSizeDelta(size);
    object->setLocalRotation(Quat::degrees({0, 0, turned}));
    if (isMask)
      object->add<Mask>();
    else
      object->add<Image>()->color = {1, 0, 0};
    return object;
  };
  // The inner turn is added to the outer one. A square of 20 turned by 45 reaches 14.1 along the
  // axes, so {0, 12} is inside and {9, 9}, with 9 + 9 = 18, is outside, though a box drawn around
  // the square would hold it. In the last case two strips cross at right angles, and only the
  // small square they share is seen.
  struct Case {
    std::string_view what;
    Vec2 outer, inner;
    double outerTurned, innerTurned;
    std::vector<Vec2> seen, hidden;  // pixels from the middle
  } cases[] = {
      {"upright",           {20, 40}, {40, 20}, 0,  0,  {{0, 0}, {8, 8}},            {{12, 0}, {0, 12}}        },
      {"turned",            {20, 20}, {60, 60}, 45, 0,  {{0, 0}, {0, 12}, {-12, 0}}, {{9, 9}, {0, 16}}         },
      {"turned in upright", {60, 16}, {20, 20}, 0,  45, {{0, 0}, {12, 0}, {0, 6}},   {{0, 10}, {16, 0}, {9, 7}}},
      {"both turned",       {60, 10}, {60, 10}, 45, 90, {{0, 0}, {2, 2}},            {{9, 9}, {-9, 9}}         },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.what);
    auto canvas = Object::create("canvas");
    canvas->add<Canvas>()->camera = screen.camera;
    // With the size of the screen as reference, a unit of the canvas is a pixel.
    canvas->get<Canvas>()->reference = {64, 64};
    screen.game.step();
    auto outer = add(canvas, c.outer, c.outerTurned, true);
    // The image is larger than any mask here, so the edges that are seen are those of the masks
    // alone.
    add(add(outer, c.inner, c.innerTurned, true), {200, 200}, 0, false);
    screen.game.step();
    Picture picture;
    auto isRed = [&](Vec2 p) { return picture.at(int(32 + p.x), int(32 + p.y)) == Color32{255, 0, 0, 255}; };
    for (auto p : c.seen) EXPECT_TRUE(isRed(p)) << p.x << ", " << p.y;
    for (auto p : c.hidden) EXPECT_FALSE(isRed(p)) << p.x << ", " << p.y;
    // The screen is shared by the cases; a canvas left behind would show its red in the next one.
    canvas->destroyNow();
  }
}

TEST(Pictures, slantedEdgesAreSmooth) {
  for (std::string samples : {"4", "1"}) {
    Screen64 screen({.settings = {{"screen.samples", samples}}});
    auto square = screen.mesh(material("Unlit/Texture", {250, 200, 250, 255}), {}, {40, 40, 1});
    // Red is 50 in the background and 250 in the square, so a value between 60 and 240 can only be
    // a mix of both. Each call draws anew.
    auto between = [] {  // pixels of neither colour
      return std::ranges::count_if(Picture().pixels, [](Color32 c) { return c.r > 60 && c.r < 240; });
    };
    // Upright, the edges lie exactly between pixels, at 12 and 52, so there is nothing to mix even
    // with four samples.
    EXPECT_EQ(between(), 0);
    square->object()->setRotation(Quat::degrees({0, 0, 20}));
    if (samples == "4")
      EXPECT_GT(between(), 100);  // of some 160 along the edges
    else
      EXPECT_EQ(between(), 0);
  }
}

// Shown at an eighth of its size, a picture of thin stripes is grey, and not what a few of its pixels happen to be.
TEST(Pictures, filesMayBeShownMuchSmaller) {
  Screen64 screen;
  std::vector<Color32> stripes;
  // 256 is a multiple of 8, so the lit pixels stand in columns, one in eight, and the average is
  // 240 / 8 = 30.
  for (int i = 0; i < 256 * 256; ++i)
    stripes.push_back(i % 8 == 0 ? Color32{240, 240, 240, 255} : Color32{0, 0, 0, 255});
  auto shown = Material::create("Unlit/Texture");
  // The picture goes through a PNG, since it is decoded files that have to look right when shrunk.
  shown->mainTexture = Texture::decode(writePng(256, 256, stripes));
  screen.mesh(shown, {}, {32, 32, 1});
  Picture picture;
  // Picking single pixels would give 0 or 240, both far from 30. The range stays 4 pixels away
  // from the edges of the square, which covers 16 to 47.
  for (int x = 20; x < 44; ++x) EXPECT_NEAR(picture.at(x, 32).r, 30, 12) << x;
}

TEST(Pictures, camerasTargetsAndViewports) {
  Screen64 screen;
  screen.mesh(material("Unlit/Texture", {255, 0, 0, 100}), {}, {64, 64, 1})->object()->layer = 3;
  // Masks have one bit per layer: 1 is layer 0 and 8 is layer 3, so this camera doesn't see the
  // red mesh and the second one does.
  screen.camera->cullingMask = 1;

  auto second = Object::create("second")->add<Camera>();
  second->size = 32;
  second->cullingMask = 8;
  second->background = {0, 0, 0, 0};
  second->target = Texture::target(64, 64);
  second->viewport = {0, 0, 0.5, 1};
  screen.game.step();  // a frame without a window draws into targets
  auto taken = second->target->pixels();
  // Row 32, column 10. The viewport is the left half, columns 0 to 31, so column 40 below stays
  // empty. The texture's alpha of 100 comes out as 255, because the shader is opaque.
  EXPECT_TRUE(near(taken[32 * 64 + 10], {255, 0, 0, 255}));
  EXPECT_TRUE(near(taken[32 * 64 + 40], {0, 0, 0, 0}));

  screen.mesh(material("Unlit/Texture", {0, 255, 0, 255}), {0, 0, -1}, {64, 64, 1})->object()->layer = 3;
  // Draws at once, without a frame; the target then shows the nearer, green mesh.
  second->draw();
  EXPECT_TRUE(near(second->target->pixels()[32 * 64 + 10], {0, 255, 0, 255}));

  // On layer 0, so the first camera sees it and the second doesn't: a camera must not sample the
  // texture it draws into. The mesh covers the columns 16 to 47 of the upper half, and column 20
  // shows the green left part of the target.
  screen.mesh(Material::create("Unlit/Texture"), {0, 16, 0}, {32, 32, 1})->materials[0]->mainTexture = second->target;
  Picture picture;
  EXPECT_TRUE(near(picture.at(20, 48), {0, 255, 0, 255}));
  EXPECT_TRUE(near(picture.at(32, 16), {50, 100, 150, 255}));

  second->target = nullptr;
  // The later depth draws the second camera on top. Its background must fill its own viewport
  // only, or the first camera's colour at column 40 would be lost.
  second->depth = 1;
  EXPECT_TRUE(near(Picture().at(10, 16), {0, 255, 0, 255})) << "lies over the first";
  EXPECT_TRUE(near(Picture().at(40, 16), {50, 100, 150, 255}));
}

TEST(Pictures, placesOnTheScreen) {
  Headless game;
  auto camera = Object::create("camera")->add<Camera>();
  camera->object()->setPosition({10, 20, -500});
  camera->object()->setRotation(Quat::degrees({0, 0, 90}));
  auto expect = [](Vec3 a, Vec3 b) { EXPECT_LT(length(a - b), 1e-9) << a.x << ", " << a.y << ", " << a.z; };
  // The pixel is the middle of a screen of 1136 x 640, and the depth counts from the camera: -500
  // + 7 = -493.
  expect(camera->toWorld({568, 320}, 7), {10, 20, -493});
  // The camera is turned by 90 degrees, so 100 pixels to the right are 100 units up in the world.
  expect(camera->toWorld({568 + 100, 320}, 0), {10, 120, -500});

  camera->orthographic = false;
  camera->fieldOfView = 90;
  camera->nearPlane = 0.1;
  // At 90 degrees the upper edge is as far from the axis as the plane is from the camera, 50
  // units, and the camera's up points to the world's -x.
  expect(camera->toWorld({568, 640}, 50), {10 - 50, 20, -450});
  for (Vec2 pixel : {
           Vec2{0,    0  },
           Vec2{700,  10 },
           Vec2{1136, 640}
  })
    expect(camera->toScreen(camera->toWorld(pixel, 300)), pixel);
}

TEST(Pictures, dissolveAndLight) {
  Screen64 screen;
  auto dissolve = Material::create("Unlit/Dissolve");
  dissolve->values["_1stTex"] = plain({255, 0, 0, 255});
  dissolve->values["_2ndTex"] = plain({0, 0, 255, 255});
  auto renderer = screen.mesh(dissolve, {}, {64, 64, 1});
  // The average of blue over the whole screen, from 0 to 1. How the two pictures mix halfway is
  // left open by the wide tolerance, but the ends must be exact, without a stray pixel.
  auto blueShare = [&](float power) {
    dissolve->values["_DissolvePow"] = power;
    auto pixels = Picture().pixels;
    double sum = 0;
    for (auto p : pixels) sum += p.b / 255.0;
    return sum / double(pixels.size());
  };
  EXPECT_EQ(blueShare(0), 0);
  EXPECT_NEAR(blueShare(0.5f), 0.5, 0.2);
  EXPECT_EQ(blueShare(1), 1);

  renderer->materials[0] = material("Lit/Texture", {200, 200, 200, 255});
  // A fifth of the colour is there without any light: 200 * 0.2 = 40.
  EXPECT_TRUE(near(Picture().at(32, 32), {40, 40, 40, 255})) << "only what is everywhere";
  auto light = Object::create("light")->add<Light>();
  light->intensity = 0.5;
  light->color = {1, 0, 0};
  // Red gets 200 * (0.2 + 0.5) = 140. Turned by 60 degrees, the light counts by the cosine, a
  // half: 200 * (0.2 + 0.25) = 90.
  EXPECT_TRUE(near(Picture().at(32, 32), {140, 40, 40, 255}));
  light->object()->setRotation(Quat::degrees({60, 0, 0}));
  EXPECT_TRUE(near(Picture().at(32, 32), {90, 40, 40, 255}));
}

// In a process of its own: what every picture needs is made with the first one.
TEST(Pictures, aSlideshowMayBeTheFirst) {
  // This style runs the test program again for the child, which therefore inherits nothing that
  // earlier tests have made.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  // The child can only report through its exit code, 0 for the right pixel. The first texture is
  // empty on purpose; at full power only the second may show.
  EXPECT_EXIT(
      {
        Screen64 screen;
        auto dissolve = Material::create("Unlit/Dissolve");
        dissolve->values["_1stTex"] = Shared<Texture>();
        dissolve->values["_2ndTex"] = plain({0, 0, 255, 255});
        dissolve->values["_DissolvePow"] = 1.0f;
        screen.mesh(dissolve, {}, {64, 64, 1});
        std::exit(Picture().at(32, 32) == Color32{0, 0, 255, 255} ? 0 : 1);
      },
      testing::ExitedWithCode(0), "");
}

TEST(Pictures, neighboursAreOneDraw) {
  Screen64 screen;
  auto first = std::make_shared<Sprite>(), second = std::make_shared<Sprite>();
  first->texture = plain({255, 0, 0, 255});
  second->texture = plain({0, 255, 0, 255});
  first->rect = second->rect = {0, 0, 1, 1};
  auto add = [&](Shared<Sprite> sprite, Shared<Material> material = nullptr, double x = 0) {
    auto renderer = screen.place({x, 0, 0}, {1, 1, 1})->add<SpriteRenderer>();
    renderer->sprite = sprite;
    renderer->material = material;
  };
  // Copies are different objects with the same values, which is enough to share a draw. The
  // changed value sets the last one apart.
  auto faded = Material::create("Unlit/Transparent Colored"), alike = faded->copy(), other = faded->copy();
  other->values["_Power"] = 1.0f;
  for (int i = 0; i < 3; ++i) add(first);
  add(first, nullptr, 100);  // out of sight
  add(second);
  add(second, faded);
  add(second, alike);
  add(second, other);
  screen.mesh(other, {}, {1, 1, 1});
  screen.game.step();

  std::vector<std::pair<Shared<Material>, int>> draws;
  // A sprite has 4 vertices. The first three make 12, and the one out of sight neither adds to
  // them nor splits them. Another texture begins a new draw, faded and alike join to 8 under the
  // older material, and a mesh isn't joined to a sprite even with the same material.
  for (auto& draw : screen.game.draws()) draws.emplace_back(draw.material, draw.vertices);
  decltype(draws) wanted{
      {nullptr, 12},
      {nullptr, 4 },
      {faded,   8 },
      {other,   4 },
      {other,   4 }
  };
  EXPECT_EQ(draws, wanted);
}

TEST(Pictures, steadyFramesAllocateNothing) {
  Screen64 screen;
  // Gives the frames something to draw into, as there is no window.
  screen.camera->target = Texture::target(64, 64);
  auto clipped = material("Unlit/Transparent Colored (SoftClip)", {255, 0, 0, 255});
  clipped->values["_ClipSharpness"] = Vec4{1, 1, 0, 0};
  auto renderer = screen.mesh(clipped, {}, {64, 64, 1});
  screen.place({}, {100, 100, 1})->add<SpriteRenderer>()->sprite = Resources::load<Sprite>("missing");
  // The first frames may allocate, while buffers grow to the size they need; counting starts after
  // them.
  for (int i = 0; i < 10; ++i) screen.game.step();
  auto before = allocations();
  for (int i = 0; i < 100; ++i) {
    // Marked as changed in each frame, so that the count covers renewing a mesh too.
    renderer->mesh->changed();  // as the widgets do
    screen.game.step();
  }
  EXPECT_EQ(allocations(), before);
}

TEST(Pictures, tour) {
  auto last = Paths::build() / "tours/engine/space.png";
  // A file from an earlier run would let the test pass without a tour.
  std::filesystem::remove(last);
  Tour::run("engine");
  EXPECT_TRUE(std::filesystem::exists(last));
}
