#include <fstream>

#include "tools/demo/media.h"

// What stands behind the title and the first screens. The stand-in server's manifest names the first four by their
// paths.
namespace demo {

void addTitle(World& world) {
  for (int number = 0; number < 3; number++)
    world.image(fmt::format("title/{}", number), {1136, 640, colorOf(20 + number), fmt::format("Title {}", number)});
  loop(world, "title/movie.webm", 640, 360, 11);

  loop(world, "shipped/video/main_24.webm", 640, 360, 1);
  loop(world, "shipped/video/title_24.webm", 640, 360, 5);
  auto picture = draw({1136, 640, colorOf(24), "Title"});
  world.file("shipped/zv/image/background/title_background.bytes",
             {"title background", [picture](const std::filesystem::path& path) {
                std::ofstream(path, std::ios::binary)
                    .write(reinterpret_cast<const char*>(picture.data()), std::streamsize(picture.size()));
              }});
}

}  // namespace demo
