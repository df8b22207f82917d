// Every piece that the screens are put together from, in each of its states.
#include "engine/drive.h"
#include "engine/scroll.h"

namespace {

void ShowPages(Headless& game) {
  Scenes::loadNow("dev/kit");
  game.run(0.1);
  auto content = findFirst<ScrollView>()->content;
  for (auto& page : content->children()) {
    double height = content->parent()->rect().height, top = -page->localPosition().y - page->rect().yMax();
    for (int part = 0; part * height < page->rect().height; ++part) {
      content->setAnchoredPosition({0, top + part * height});
      game.step();
      game.stop(part ? fmt::format("{} {}", page->name, part + 1) : page->name);
    }
  }
}

Tour tour{"kit", ShowPages};

}  // namespace
