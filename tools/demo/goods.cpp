#include "tools/demo/goods.h"

namespace demo {

namespace {

enum Ground { Violet, Blue, Pink, Teal, Gold };

Ground groundOf(Goods goods) {
  constexpr Ground ofBundles[] = {Pink, Violet, Blue};
  if (goods >= Goods::Bundles) return ofBundles[(int(goods) - int(Goods::Bundles)) % int(std::size(ofBundles))];
  switch (goods) {
    case Goods::Point:
    case Goods::Points:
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

File pictureOf(Goods goods) {
  constexpr int width = 400, height = 320;
  int bundle = int(goods) - int(Goods::Bundles);  // they lie in the lower row
  return cutOut("tools/demo/goods.png", (bundle < 0 ? int(goods) : bundle) * width, bundle < 0 ? height : 0, width,
                height);
}

GoodsPictures picturesOf(World& world, Goods goods) {
  auto ground = groundOf(goods);
  return {world.images(fmt::format("product/goods_{}", int(goods)), pictureOf(goods), languageEndings),
          world.images(fmt::format("product/ground_{}", int(ground)), cutOut("tools/demo/shelves.png", ground, 300),
                       languageEndings)};
}

}  // namespace demo
