// Every piece that the screens are put together from, in each of its states.
#include "engine/drive.h"
#include "engine/scroll.h"

namespace {

void ShowPages(Headless& game) {
  Scenes::loadNow("dev/kit");
  auto pages = findFirst<ScrollView>();
  for (auto [width, height] : {
           std::pair(1136, 640), {2340, 1080},
             {2048, 1536}
  }) {
    game.setScreen(width, height);
    game.run(1.1);  // the background hears of it once a second
    double view = pages->object()->rect().height;
    for (auto& page : pages->content->children()) {
      double top = -page->localPosition().y - page->rect().yMax();
      for (double shown = 0; shown < page->rect().height; shown += view) {
        pages->content->setAnchoredPosition({0, top + shown});
        game.step();
        game.stop(fmt::format("{} {}{}", page->name, width, shown > 0 ? " below" : ""));
      }
    }
  }
}

Tour tour{"kit", ShowPages};

}  // namespace
