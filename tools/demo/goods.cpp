#include "tools/demo/goods.h"

namespace demo {

namespace {

enum Ground { Violet, Blue, Pink, Teal, Gold };

Ground groundOf(Goods goods) {
  switch (goods) {
    case Goods::Point:
    case Goods::Points:
    case Goods::LiveTheme:
      return Blue;
    case Goods::Headphone:
    case Goods::Headphones:
    case Goods::Membership:
      return Pink;
    case Goods::ThemeChanger:
    case Goods::Material:
      return Teal;
    case Goods::JumpUp:
      return Gold;
    default:
      return Violet;
  }
}

}  // namespace

File pictureOf(Goods goods) { return cutOut("tools/demo/goods.png", int(goods), 400); }

GoodsPictures picturesOf(World& world, Goods goods) {
  auto ground = groundOf(goods);
  return {world.images(fmt::format("product/goods_{}", int(goods)), pictureOf(goods), languageEndings),
          world.images(fmt::format("product/ground_{}", int(ground)), cutOut("tools/demo/shelves.png", ground, 300),
                       languageEndings)};
}

}  // namespace demo
