/*
 * Checks that pictures survive the trip through PNG and JPEG, that damaged or oversized files give
 * no texture, and that writing to a texture respects its bounds. The first tests work on bytes in
 * memory, made from one computed gradient whose colours tell column and row. The last two lay out
 * resource files, start a Headless game and load sprites and materials through Resources, where a
 * faulty file is recorded as an error with its line number and loading still yields a usable
 * object.
 */
#include "engine/picture_files.h"
#include "tests/support/resource_files.h"
#include "tests/support/test.h"

namespace {

std::vector<Color32> gradient(int width, int height) {
  std::vector<Color32> pixels;
  // Rows run from the lowest up; red counts columns and green counts rows in steps of 20, so (1,
  // 5) is {20, 100, 90, 254}. Alpha differs by column as well, so a lost alpha is noticed.
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) pixels.push_back({uint8_t(x * 20), uint8_t(y * 20), 90, uint8_t(255 - x)});
  return pixels;
}

std::string bytesOf(const std::vector<std::byte>& file) {
  return {reinterpret_cast<const char*>(file.data()), file.size()};
}

}  // namespace

TEST(Textures, filesKeepTheirPixels) {
  auto texture = Texture::create(10, 6);
  EXPECT_EQ(texture->pixels(), std::vector<Color32>(60, {0, 0, 0, 0}));
  texture->setPixels(gradient(10, 6));
  EXPECT_EQ(Texture::decode(texture->png())->pixels(), gradient(10, 6));

  auto photo = Texture::decode(texture->jpeg(95));
  ASSERT_TRUE(photo);
  EXPECT_NEAR(photo->pixel(1, 0).g, 0, 12);
  EXPECT_NEAR(photo->pixel(1, 5).g, 100, 12);  // row 0 is the lowest here too
  EXPECT_EQ(photo->pixel(1, 5).a, 255);
}

TEST(Textures, brokenFilesAreNone) {
  auto png = writePng(10, 6, gradient(10, 6)), jpeg = writeJpeg(10, 6, gradient(10, 6), 80);
  // Keeps the first three quarters. The parameter is a copy, so png and jpeg stay whole for the
  // other cases.
  auto cutOff = [](std::vector<std::byte> file) { return file.resize(file.size() * 3 / 4), file; };
  auto claimsHugeSize = png;
  // A PNG stores its width big-endian in bytes 16 to 19 and its height in 20 to 23, so a 1 in the
  // second byte of each adds 65,536.
  for (size_t i : {17u, 21u}) claimsHugeSize[i] = std::byte{1};  // 65,546 x 65,542
  struct Case {
    std::string_view what;
    std::vector<std::byte> file;
    bool good;
  } cases[] = {
      {"png", png, true},
      {"jpeg", jpeg, true},
      {"nothing", {}, false},
      {"a text", std::vector<std::byte>(500, std::byte{'a'}), false},
      {"half a png", cutOff(png), false},
      {"half a jpeg", cutOff(jpeg), false},
      {"claims to be huge", claimsHugeSize, false},
      {"as wide as may be", writePng(8192, 1, std::vector<Color32>(8192)), true},
      {"one pixel too many", writePng(1, 8193, std::vector<Color32>(8193)), false},
  };
  for (auto& c : cases) EXPECT_EQ(bool(Texture::decode(c.file)), c.good) << c.what;
}

static bool readsDamagedJpegs() {
  auto file = writeJpeg(100, 60, gradient(100, 60), 80);
  constexpr std::array scan{std::byte{0xff}, std::byte{0xda}};
  // The marker (2 bytes), the length (2), the number of colours (1) and the first colour's id (1)
  // come first, which puts the byte naming its tables at offset 6.
  auto tables = std::search(file.begin(), file.end(), scan.begin(), scan.end()) + 6;  // of the first colour
  for (int bit = 0; bit < 8; ++bit) {
    *tables ^= std::byte(1 << bit);
    // Whether a damaged file is read or refused doesn't matter, only what the reading touches. The
    // second xor restores the byte, so each round has a single wrong bit and the last read gets
    // the file as written.
    readPicture(file);
    *tables ^= std::byte(1 << bit);
  }
  return bool(readPicture(file));
}

// One wrong bit can name a table that the file never defined. In a process of its own, whose new memory is full of
// ones.
TEST(Textures, aDamagedJpegReadsNoOldMemory) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  std::string options = std::getenv("ASAN_OPTIONS") ? std::getenv("ASAN_OPTIONS") : "";
  // The "threadsafe" style starts the program anew for the child, and the sanitizer reads its
  // options at the start, so they must be set before EXPECT_EXIT.
  setenv("ASAN_OPTIONS", (options + ":max_malloc_fill_size=1000000:malloc_fill_byte=255").c_str(), 1);
  EXPECT_EXIT(std::exit(readsDamagedJpegs() ? 0 : 1), testing::ExitedWithCode(0), "");
  setenv("ASAN_OPTIONS", options.c_str(), 1);
}

TEST(Textures, partsAndWrongSizes) {
  auto texture = Texture::create(4, 3);
  texture->setPixels(1, 2, 2, 1,
                     std::array{
                         Color32{1, 2, 3, 4},
                         Color32{5, 6, 7, 8}
  });
  EXPECT_EQ(texture->pixel(2, 2), (Color32{5, 6, 7, 8}));
  EXPECT_EQ(texture->pixel(3, 2), (Color32{0, 0, 0, 0}));
  EXPECT_EQ(texture->pixel(4, 2), (Color32{0, 0, 0, 0}));
  EXPECT_THROW(texture->setPixels(gradient(3, 3)), std::invalid_argument);
  // Two pixels are the right number here, but columns 3 and 4 reach past a width of 4.
  EXPECT_THROW(texture->setPixels(3, 0, 2, 1, gradient(2, 1)), std::invalid_argument);
  EXPECT_THROW(texture->setPixels(0, 0, std::numeric_limits<int>::max(), 1, {}), std::invalid_argument);
  texture->unload();
  EXPECT_EQ(texture->pixel(2, 2), (Color32{0, 0, 0, 0}));
}

TEST(Textures, spritesOfPicturesAndSheets) {
  auto picture = bytesOf(writePng(10, 6, gradient(10, 6)));
  // A sprite named like its file is loaded by the path alone, others by path and name. Without a
  // rect, as for frame, a sprite covers the whole picture.
  ResourceFiles files{
      {"textures/popup/frame.png",     picture                                                      },
      {"textures/popup/frame.sprites", "# the frame of all popups\nframe  border=1,2,3,4  unit=50\n"},
      {"textures/icons.png",           picture                                                      },
      {"textures/icons.sprites",       "star  rect=2,1,4,5  pivot=0,1\r\nmoon  rect=6,0,4,6\n"      },
      {"textures/bad.png",             picture                                                      },
      {"textures/bad.sprites",         "bad border=1,1,1,1\n\nbad colour=red\n"                     },
  };
  Headless game;
  auto frame = Resources::load<Sprite>("popup/frame");
  EXPECT_EQ(frame->rect, (Rect{0, 0, 10, 6}));
  EXPECT_EQ(frame->border, (Vec4{1, 2, 3, 4}));
  EXPECT_EQ(frame->pixelsPerUnit, 50);

  auto star = Resources::load<Sprite>("icons/star"), moon = Resources::load<Sprite>("icons/moon");
  EXPECT_EQ(star->rect, (Rect{2, 1, 4, 5}));
  EXPECT_EQ(star->pivot, (Vec2{0, 1}));
  EXPECT_EQ(star->texture, moon->texture);
  EXPECT_FALSE(Resources::find<Sprite>("icons/sun"));

  EXPECT_TRUE(game.errors().empty());
  EXPECT_TRUE(Resources::load<Sprite>("bad")->texture) << "a stand-in";
  ASSERT_EQ(game.errors().size(), 1u);
  EXPECT_NE(game.errors()[0].find("bad.sprites:3: "), std::string::npos) << game.errors()[0];
}

TEST(Textures, materialsOfFiles) {
  // The shader names are read before files is constructed, thus from the resources that were in
  // place until then.
  ResourceFiles files{
      {"shaders/names.txt",          *Resources::text("shaders/names.txt")},
      {"materials/glow.material",
       "shader \"Unlit/Transparent SrcAlpha One\"\ntexture spark\ncolor FF000080\nqueue 3100\n_Power 0.5\n_Edge "
       "1,2,3,4"                                                          },
      {"materials/unknown.material", "shader Unlit/Nothing"               },
  };
  Headless game;
  auto glow = Resources::load<Material>("glow");
  EXPECT_EQ(glow->shader, "Unlit/Transparent SrcAlpha One");
  EXPECT_EQ(glow->mainTexture, Resources::load<Texture>("spark"));
  // Colours are written as RRGGBBAA in hex: the last 80 is an alpha of 128.
  EXPECT_EQ(Color32(glow->color), (Color32{255, 0, 0, 128}));
  EXPECT_EQ(glow->queue, 3100);
  EXPECT_EQ(std::get<float>(glow->values.at("_Power")), 0.5f);
  EXPECT_EQ(std::get<Vec4>(glow->values.at("_Edge")), (Vec4{1, 2, 3, 4}));

  EXPECT_EQ(Material::create("Unlit/Nothing"), nullptr);
  EXPECT_TRUE(Resources::load<Material>("unknown")->mainTexture) << "a stand-in";
  // Material::create above returned null without recording an error; only the broken file adds
  // one.
  ASSERT_EQ(game.errors().size(), 1u);
  EXPECT_NE(game.errors()[0].find("unknown.material:1: "), std::string::npos) << game.errors()[0];
}
