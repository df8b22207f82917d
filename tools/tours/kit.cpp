// Every piece that the screens are put together from, in each of its states, and screens that are made of them.
#include "engine/drive.h"
#include "engine/scroll.h"

namespace {

void Show(Headless& game, const std::string& name) {
  game.step();
  game.stop(name);
  fmt::print("{:<22} {:>3} draw calls\n", name, game.draws().size());
}

void ShowPages(Headless& game, int width) {
  Scenes::loadNow("dev/kit");
  game.run(1.1);  // the background hears of the screen once a second
  auto pages = findFirst<ScrollView>();
  auto typed = pages->content->find("inputs/typed")->get<InputField>();
  typed->set("미나 & Mina");
  typed->edit();
  double view = pages->object()->rect().height;
  for (auto& page : pages->content->children()) {
    double top = -page->localPosition().y - page->rect().yMax();
    for (double shown = 0; shown < page->rect().height; shown += view) {
      pages->content->setAnchoredPosition({0, top + shown});
      Show(game, fmt::format("{} {}{}", page->name, width, shown > 0 ? " below" : ""));
    }
  }
}

void ShowAll(Headless& game) {
  for (auto [width, height] : {
           std::pair(1136, 640), {2340, 1080},
             {2048, 1536}
  }) {
    game.setScreen(width, height);
    ShowPages(game, width);
    for (std::string example : {"list", "lobby", "popup"}) {
      Scenes::loadNow("dev/kit_" + example);
      game.run(1.1);
      Show(game, fmt::format("screen-{} {}", example, width));
    }
  }
}

Tour tour{"kit", ShowAll};

}  // namespace
