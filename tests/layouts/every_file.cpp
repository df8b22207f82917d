#include "engine/layout_files.h"
#include "tests/support/test.h"
#include "ui/list/recycling_list.h"

namespace {

// References of the game's own classes that nothing is bound to. Some may be meant so: they are listed, not refused.
void listEmpty(const Object& object) {
  for (auto& component : object.components()) {
    auto& c = *component;
    if (std::string_view(typeid(c).name()).starts_with("N6engine")) continue;
    for (auto type = &c.typeOf(); type; type = type->base)
      for (auto& field : type->fields)
        if (field.kind && field.kind->bound && !field.kind->bound(field.at(&c)))
          fmt::print("{}: {}.{} stays empty\n", object.path(), type->name, field.name);
  }
  for (auto& child : object.children()) listEmpty(*child);
}

// A list that doesn't know what it scrolls stands still. A RecyclingList makes its content itself.
void findContents(const Object& object) {
  for (auto& view : object.allInChildren<ScrollView>(true)) {
    if (view->object()->get<RecyclingList>()) continue;
    view->whenEnabled();
    EXPECT_TRUE(view->content) << view->object()->path();
  }
}

}  // namespace

TEST(Layouts, everyFileIsRight) {
  Headless game;
  auto hidden = Object::create("Hidden");
  hidden->setActive(false);  // no hook runs: this is about the files alone
  int count = 0;
  for (std::string folder : {"layouts", "scenes", "fragments"})
    for (auto& entry : std::filesystem::recursive_directory_iterator(Resources::folder / folder)) {
      if (entry.path().extension() != ".layout") continue;
      auto name = std::filesystem::relative(entry.path(), Resources::folder / folder).replace_extension();
      auto root = makeTree(folder, name.string(), "", hidden);
      ASSERT_TRUE(root) << entry.path();
      listEmpty(*root);
      findContents(*root);
      ++count;
    }
  EXPECT_GT(count, 0);
  for (auto& error : game.errors()) ADD_FAILURE() << error;
}
