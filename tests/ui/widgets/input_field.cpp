#include "ui/widgets/input_field.h"

#include "tests/support/picture.h"
#include "ui/widgets/symbol_label_item.h"

namespace {

template <class Field>
Ref<Field> MakeField() {
  auto object = picture("Name", {}, {200, 40});
  object->setActive(false);
  auto field = object->template add<Field>();
  auto text = [&](std::string_view name) {
    auto label = Object::create(name, object, true)->add<Label>();
    label->touchable = false;
    return label;
  };
  field->label = text("Text");
  field->placeholder = text("Placeholder");
  return field;
}

}  // namespace

TEST(CaretStick, movesTheCaretOnce) {
  Headless game;
  auto field = MakeField<InputField>();
  auto stick = field->object()->add<CaretStick>();
  stick->input = field;
  stick->padding = {3, -2};
  field->object()->setActive(true);
  game.step();
  auto placeholder = field->placeholder->object();
  for (auto typed : {"a", ""}) {
    field->set("");
    game.tap("Name");
    game.step();
    EXPECT_EQ(field->object()->find("Name Input Caret")->anchoredPosition(), Vec2(3, -2));
    EXPECT_FALSE(placeholder->activeSelf());
    game.type(typed);
    game.step();
    Pointers::select({});
    EXPECT_EQ(placeholder->activeSelf(), typed[0] == 0);
  }
}

TEST(InputFieldExt, noPlaceholderWhileEdited) {
  Headless game;
  auto field = MakeField<InputFieldExt>();
  field->object()->setActive(true);
  game.step();
  EXPECT_TRUE(field->placeholder->enabled());
  game.tap("Name");
  game.step();
  EXPECT_FALSE(field->placeholder->enabled());
  Pointers::select({});
  game.step();
  EXPECT_TRUE(field->placeholder->enabled());
}

TEST(SymbolLabelItem, anyPartMayBeMissing) {
  Headless game;
  auto item = Object::create("Item")->add<SymbolLabelItem>();
  auto sprite = std::make_shared<Sprite>();
  item->SetData(sprite, "gold");
  item->SetData(nullptr, "gold", true);
  item->image = picture("Icon", {}, {10, 10})->get<Image>();
  item->label = Object::create("Text", {}, true)->add<Label>();
  item->SetData(sprite, "gold");
  EXPECT_EQ(item->image->sprite, sprite);
  EXPECT_EQ(item->label->text, "gold");

  auto raw = Object::create("Raw", {}, true)->add<RawImage>();
  raw->texture = std::make_shared<Texture>();
  item->rawImage = raw;
  item->object()->destroyNow();
  EXPECT_FALSE(raw->texture);
}
