#include <fstream>

#include "tests/support/test.h"

TEST(AppTour, everySceneAndBack) {
  Tour::run("app");
  int pictures = 0;
  for (auto& entry : std::filesystem::directory_iterator(Paths::build() / "tours/app")) {
    if (entry.path().extension() != ".png") continue;
    std::ifstream file(entry.path(), std::ios::binary);
    std::string bytes{std::istreambuf_iterator(file), {}};
    auto pixels = Texture::decode(std::as_bytes(std::span(bytes)))->pixels();
    EXPECT_TRUE(std::ranges::any_of(pixels, [&](auto& pixel) { return pixel != pixels[0]; })) << entry.path();
    ++pictures;
  }
  EXPECT_GT(pictures, 15);
}
