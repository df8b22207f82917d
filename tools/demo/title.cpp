#include <fstream>

#include "tools/demo/media.h"
#include "tools/demo/packs.h"
#include "tools/demo/singers.h"

// What stands behind the title and the first screens. The stand-in server's manifest names the first four by their
// paths.
namespace demo {

void addTitle(World& world) {
  for (int number = 0; number < 3; number++) singersPicture(world, fmt::format("title/{}", number), number);
  singersFilm(world, "title/movie.webm");

  loop(world, "shipped/video/main_24.webm", 640, 360, 1);
  singersFilm(world, "shipped/video/title_24.webm");
  world.file("shipped/zv/image/background/title_background.bytes", singersPictureFile(0));
}

// Packs of objects beside the game's resources, and the list that names them: one for the start, one for later.
void addObjectPacks(World& world) {
  auto write = [&](const std::string& name, const std::string& content) {
    world.file("shipped/AssetBundle/" + name, {name + content, [content](const std::filesystem::path& path) {
                                                 std::ofstream(path, std::ios::binary) << content;
                                               }});
  };
  auto star = draw({64, 64, colorOf(30), "Star"});
  write("special", zipOf({
                       {"assets/special/star.png",      {reinterpret_cast<const char*>(star.data()), star.size()}},
                       {"assets/special/star.template", "star  size=64,64  Image\n"                              }
  }));
  write("later", zipOf({
                     {"assets/later/note.json", "{}"}
  }));
  write("AssetBundleList.json",
        R"([{"bundleName":"special","deliveryMode":"InstallTime","dependencies":[],"IsPackage":true},)"
        R"({"bundleName":"later","deliveryMode":"OnDemand","dependencies":[],"IsPackage":true}])");
}

}  // namespace demo
