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

GoodsPictures picturesOf(World& world, Goods goods) {
  auto add = [&](const char* sheet, int place, int width) {
    return world.images(fmt::format("product/{}_{}", sheet, place),
                        cutOut(fmt::format("tools/demo/{}.png", sheet), place, width), languageEndings);
  };
  return {add("goods", int(goods), 400), add("shelves", groundOf(goods), 300)};
}

}  // namespace demo
