#include "engine/core.h"
#include "tests/support/test.h"

namespace {

enum Size : int { Small, Large = 5 };

struct Price {
  int sum = 0;
  Ref<Object> icon;
  GROUP_FIELDS(Price, sum, icon)
};

class Article : public Component {
 public:
  Size size = Small;
  float weight = 0;
  std::string title;
  Vec2 place;
  Color color;
  Price price;
  std::vector<Price> offers;
  std::array<int, 2> counts{};
  Ref<Object> owner;
  Event<> bought;
  Event<const std::string&> renamed;
  int unlisted = 3;
  std::string heard;

  void OnBuy(Ref<Object> by) { heard += "buy " + (by ? by->path() : "nobody") + ";"; }
  void OnRename(std::string name) { heard += "rename " + name + ";"; }
  void OnCount(int count) { heard += fmt::format("count {};", count); }
  void Plain() { heard += "plain;"; }
  Task Later() {
    co_await nextFrame();
    heard += "later;";
  }
  FIELDS(Article, Component, size, weight, title, place, color, price, offers, counts, owner, bought, renamed, hidden_,
         OnBuy, OnRename, OnCount, Plain, Later)

 protected:
  bool hidden_ = false;
};
COMPONENT(Article)

class Special : public Article {  // no entries of its own
 public:
  FIELDS(Special, Article)
};
COMPONENT(Special)

std::string errorOf(const std::function<void()>& run) {
  try {
    run();
  } catch (const std::exception& e) {
    return e.what();
  }
  return "";
}

}  // namespace

TEST(Fields, readFromText) {
  Headless game;
  auto article = Object::create("a")->add<Special>();
  struct Case {
    std::string_view path, text, error;
    double value = 0;  // what a clip reads at the same place
  } cases[] = {
      {"size", "Large", "", 5},
      {"size", "Huge", "\"Huge\" is no Size"},
      {"weight", "-2.5", "", -2.5},
      {"weight", "heavy", "\"heavy\" is no number"},
      {"weight", "1 ", "\"1 \" is no number"},
      {"place.y", "7", "", 7},
      {"color.a", "0.5", "", 0.5},
      {"price.sum", "30", "", 30},
      {"price.sum", "99999999999", "\"99999999999\" is no whole number from -2147483648 to 2147483647"},
      {"offers.2.sum", "4", "", 4},
      {"counts.1", "8", "", 8},
      {"hidden", "true", "", 1},
      {"hidden", "yes", "\"yes\" is no bool"},
  };
  for (auto& c : cases) {
    auto place = placeOf(*article, c.path);
    ASSERT_TRUE(place) << c.path;
    EXPECT_EQ(errorOf([&] { place.kind->parse(place.at, c.text); }), c.error);
    if (c.error.empty()) EXPECT_EQ(place.kind->number(place.at), c.value) << c.path;
  }
  for (std::string_view path : {"nothing", "price.nothing", "counts.2", "weight.x", "OnBuy", "unlisted", ""})
    EXPECT_FALSE(placeOf(*article, path)) << path;

  auto color = placeOf(*article, "color");
  color.kind->parse(color.at, "FF000080");
  EXPECT_EQ(article->color, Color(1, 0, 0, 128 / 255.f));
  color.kind->parse(color.at, "0.25,0.5,1");
  EXPECT_EQ(article->color, Color(0.25, 0.5, 1));
  EXPECT_EQ(errorOf([&] { color.kind->parse(color.at, "red"); }), "\"red\" is no colour");
}

TEST(Fields, classesAreKnownByName) {
  ASSERT_TRUE(Type::named("Special"));
  EXPECT_TRUE(Special::type().isA(Article::type()));
  EXPECT_FALSE(Article::type().isA(Special::type()));
  EXPECT_FALSE(Type::named("Specia"));
}

TEST(Fields, messages) {
  Headless game;
  auto shop = Object::create("shop");
  Ref<Article> first = shop->add<Article>(), second = shop->add<Special>();
  auto below = Object::create("below", shop)->add<Article>();
  second->setEnabled(false);
  EXPECT_EQ(shop->send("OnBuy"), 2);
  EXPECT_EQ(shop->send("OnBuy", Ref<Object>(shop), true), 3);
  EXPECT_EQ(shop->send("OnCount", 2.0), 2);
  EXPECT_EQ(shop->send("Plain", std::string("ignored")), 2);
  EXPECT_EQ(shop->send("Nobody"), 0);
  EXPECT_EQ(first->heard, "buy nobody;buy shop;count 2;plain;");
  EXPECT_EQ(second->heard, first->heard);
  EXPECT_EQ(below->heard, "buy shop;");

  EXPECT_EQ(shop->send("Later"), 2);  // tasks are started
  game.step();
  EXPECT_TRUE(first->heard.ends_with("later;"));

  shop->send("OnCount", std::string("two"));
  EXPECT_EQ(game.errors(), (std::vector<std::string>{"a text is no int in shop: Article.OnCount",
                                                     "a text is no int in shop: Special.OnCount"}));
}

TEST(Fields, clone) {
  Headless game;
  auto outside = Object::create("outside");
  auto pattern = Object::create("pattern", {}, true);
  pattern->setActive(false);
  pattern->setAnchoredPosition({5, 6});
  pattern->layer = 4;
  auto icon = Object::create("icon", pattern, true);
  auto article = pattern->add<Article>();
  auto inner = icon->add<Article>();
  inner->setEnabled(false);
  article->title = "Record";
  article->unlisted = 9;
  article->price = {20, icon};
  article->offers = {
      {1, outside},
      {2, pattern}
  };
  auto handler = Article::type().find("OnBuy");
  Core::listen(*inner, "bought", {article, handler, Ref<Object>(icon)});
  pattern->setActive(true);

  auto parent = Object::create("parent");
  auto copy = pattern->clone(parent);
  EXPECT_EQ(copy->path(), "parent/pattern");
  EXPECT_EQ(copy->anchoredPosition(), (Vec2{5, 6}));
  EXPECT_EQ(copy->layer, 4);
  auto copied = copy->get<Article>();
  auto copiedIcon = copy->find("icon");
  EXPECT_EQ(copied->title, "Record");
  EXPECT_EQ(copied->unlisted, 3);  // not in the list
  EXPECT_EQ(copied->price.icon, copiedIcon);
  EXPECT_EQ(copied->offers[0].icon, outside);
  EXPECT_EQ(copied->offers[1].icon, copy);
  EXPECT_FALSE(copiedIcon->get<Article>()->enabled());

  copiedIcon->get<Article>()->bought();  // the copy hears its own events, and only those
  EXPECT_EQ(copied->heard, "buy parent/pattern/icon;");
  EXPECT_EQ(article->heard, "");

  auto own = pattern->clone(pattern);  // into itself: the copy has no copy
  EXPECT_EQ(own->path(), "pattern/pattern");
  EXPECT_EQ(own->children().size(), 1u);
}
