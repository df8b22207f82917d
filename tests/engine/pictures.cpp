#include "engine/gl.h"
#include "engine/picture_files.h"
#include "tests/support/test.h"

// What comes out of the renderer, at chosen pixels of a screen of 64 x 64 whose camera sees one unit a pixel.
namespace {

struct Screen64 {
  Headless game;
  Ref<Camera> camera;

  Screen64() {
    game.setScreen(64, 64);
    camera = Object::create("camera")->add<Camera>();
    camera->size = 32;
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
static void PrintTo(const Color32& c, std::ostream* out) { *out << fmt::format("{} {} {} {}", c.r, c.g, c.b, c.a); }
}  // namespace engine

static testing::AssertionResult near(Color32 seen, Color32 wanted) {
  auto differs = [](int a, int b) { return std::abs(a - b) > 2; };
  if (!differs(seen.r, wanted.r) && !differs(seen.g, wanted.g) && !differs(seen.b, wanted.b) &&
      !differs(seen.a, wanted.a))
    return testing::AssertionSuccess();
  return testing::AssertionFailure() << testing::PrintToString(seen) << " instead of "
                                     << testing::PrintToString(wanted);
}

struct Picture {
  std::vector<Color32> pixels = screenPicture()->pixels();
  Color32 at(int x, int y) const { return pixels[size_t(y * 64 + x)]; }
};

TEST(Pictures, shadersBlendAndClip) {
  constexpr Color32 under{50, 100, 150, 255};
  struct Family {
    std::string name;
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
      m->values["_ClipSharpness"] = Vec4{16 / 9.0, 16 / 9.0, 0, 0};  // 1/2 at the pixel 20
      Picture picture;
      EXPECT_TRUE(near(picture.at(32, 32), family.drawn));
      EXPECT_TRUE(near(picture.at(32, 20), clip == " (SoftClip)" ? family.softly : family.drawn));
      EXPECT_TRUE(near(picture.at(32, 15), clip.empty() ? family.drawn : under));
    }
}

// Queue, then order, then farther first, then older first; opaque ones also hide what lies behind them.
TEST(Pictures, orderOfMeshesAndSprites) {
  constexpr Color32 red{255, 0, 0, 255}, green{0, 255, 0, 255};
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
    Screen64 screen;
    screen.mesh(material("Unlit/Transparent Colored", red), {}, {20, 20, 1});
    auto younger = screen.mesh(material(c.shader, green), {0, 0, c.z}, {20, 20, 1});
    younger->order = c.order;
    younger->materials[0]->queue = c.queue;
    EXPECT_TRUE(near(Picture().at(32, 32), c.seen));
  }
}
