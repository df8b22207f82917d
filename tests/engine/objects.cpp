#include "tests/support/test.h"

TEST(Objects, orderOfSiblings) {
  struct Case {
    std::string_view moved;
    int to;
    std::string_view order;
  } cases[] = {
      {"a", 0,  "abcd"},
      {"a", 2,  "bcad"},
      {"a", 9,  "bcda"},
      {"b", -1, "acdb"},
      {"d", 0,  "dabc"},
      {"c", 1,  "acbd"},
  };
  for (bool roots : {false, true})
    for (auto& c : cases) {
      Headless game;
      auto parent = roots ? Ref<Object>() : Object::create("parent");
      std::map<std::string_view, Ref<Object>> objects;
      for (std::string_view name : {"a", "b", "c", "d"}) objects[name] = Object::create(name, parent);
      objects[c.moved]->setSiblingIndex(c.to);
      std::string order(4, ' ');
      for (auto& [name, object] : objects) order[size_t(object->siblingIndex())] = name[0];
      EXPECT_EQ(order, c.order);
    }
}

TEST(Objects, foundByPath) {
  Headless game;
  auto top = Object::create("top");
  auto first = Object::create("base", top), second = Object::create("base", top);
  auto text = Object::create("text", second);
  second->setActive(false);
  EXPECT_EQ(top->find("base"), first);
  EXPECT_EQ(top->find("base/text"), text);  // though the first base has none
  for (auto path : {"", "text", "base/", "/base", "base/text/x"}) EXPECT_FALSE(top->find(path)) << path;
  EXPECT_EQ(text->path(), "top/base/text");
  EXPECT_THROW(top->setParent(text), std::invalid_argument);
  EXPECT_FALSE(top->parent());
}

TEST(Objects, roots) {
  Headless game;
  auto kept = Object::create("game"), off = Object::create("game");
  kept->keepAcrossScenes();
  off->setActive(false);
  EXPECT_EQ(Object::findRoot("game"), kept);
  auto scene = Object::create("game");
  EXPECT_EQ(Object::findRoot("game"), scene);  // before the kept one

  auto child = Object::create("child", kept), other = Object::create("other", scene);
  child->setParent({});    // leaves what is kept, and stays
  kept->setParent(scene);  // joins a scene, and goes with it
  other->keepAcrossScenes();
  Scenes::loadNow("Game");
  EXPECT_TRUE(child && other);
  EXPECT_FALSE(kept || scene || off);
}
