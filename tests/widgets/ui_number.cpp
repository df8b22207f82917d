#include "tests/widgets/stage.h"
#include "widgets/displays/ui_number_texture.h"

namespace {

// Five digits of 10 x 20, two units apart; the ones stand at 48.
struct Numbers : Stage {
  Ref<UIPanel> panel = AddPanel("panel");
  Ref<UINumber> number;
  std::vector<Ref<UISprite>> digits;

  Numbers() {
    for (int i = 0; i < 10; ++i) {
      UIAtlas::Sprite sprite;
      sprite.name = fmt::format("d{}", i);
      sprite.outer = {6.0 * i, 16, 6, 8};
      atlas->spriteList.push_back(sprite);
    }
    auto object = Object::create("number", panel->object());
    object->setActive(false);
    number = object->add<UINumber>();
    number->NumberSpriteNamePrefix = "d";
    for (int i = 4; i >= 0; --i) {  // in any order
      digits.insert(digits.begin(), AddSprite(object, atlas, "d8", {12.0 * (4 - i), 7}, {10, 20}));
      digits.front()->object()->name = std::to_string(i);
    }
  }
  void Start() {
    number->object()->setActive(true);
    game.step();
  }
  // "1@0 2@12": the digits shown with their places, from the left.
  std::string Shown() const {
    std::string shown;
    for (size_t i = digits.size(); i-- > 0;)
      if (digits[i]->Visible())
        shown += fmt::format("{}{}@{}", shown.empty() ? "" : " ", digits[i]->SpriteName().Text().substr(1),
                             digits[i]->object()->localPosition().x);
    return shown;
  }
  std::vector<WidgetUICache> AddMarks(int count) {
    auto group = Object::create("marks", number->object());
    std::vector<WidgetUICache> marks;
    for (int i = 0; i < count; ++i) marks.emplace_back(AddSprite(group, atlas, "s0", {100.0 - i, 3}, {4, 4}));
    return marks;
  }
};

}  // namespace

TEST(UINumber, places) {
  struct Case {
    UINumber::PivotType pivot;
    int fillZero;
    uint32_t value;
    const char* shown;
  } cases[] = {
      {UINumber::Left,            0, 0,       "0@48"                   },
      {UINumber::Left,            0, 42,      "4@36 2@48"              },
      {UINumber::Center,          0, 42,      "4@18 2@30"              },
      {UINumber::Right,           0, 42,      "4@0 2@12"               },
      {UINumber::Fixed,           0, 42,      "4@36 2@48"              },
      {UINumber::Fixed_LeftAlign, 0, 42,      "4@12 2@24"              },
      {UINumber::Left,            3, 0,       "0@24 0@36 0@48"         },
      {UINumber::Right,           3, 42,      "0@0 4@12 2@24"          },
      {UINumber::Left,            9, 42,      "0@0 0@12 0@24 4@36 2@48"},
      {UINumber::Left,            0, 12345,   "1@0 2@12 3@24 4@36 5@48"},
      {UINumber::Fixed_LeftAlign, 0, 4000000, "9@0 9@12 9@24 9@36 9@48"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(fmt::format("{} of {}", c.shown, c.value));
    Numbers stage;
    stage.number->Pivot = c.pivot;
    stage.number->FillZero = c.fillZero;
    stage.Start();
    stage.number->SetValue(7);
    stage.number->SetValue(c.value);
    EXPECT_EQ(stage.Shown(), c.shown);
    EXPECT_EQ(stage.number->Value(), std::min(c.value, 99'999u));
    stage.number->setEnabled(false);
    EXPECT_EQ(stage.Shown(), "");
    stage.number->setEnabled(true);
    EXPECT_EQ(stage.Shown(), c.shown);
  }
}

TEST(UINumber, commasAndSigns) {
  Numbers stage;
  stage.number->Pivot = UINumber::Fixed;
  stage.number->CommaDigitDistance = 2;
  stage.number->Commas = stage.AddMarks(2);
  stage.number->Signs = stage.AddMarks(2);
  stage.number->SignPadding = 3;
  stage.Start();
  struct Case {
    uint32_t value;
    int sign;
    std::string commas;
    double signX;
  } cases[] = {
      {99,    -1, "00", 0         },
      {100,   0,  "10", 24 - 5 - 3}, // left of the first digit
      {9999,  1,  "10", 12 - 5 - 3},
      {10000, 1,  "11", 0 - 5 - 3 },
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.value);
    stage.number->SelectedSign = c.sign;
    stage.number->SetValue(c.value);
    std::string commas;
    for (auto& comma : stage.number->Commas) commas += comma.gameObject->activeSelf() ? '1' : '0';
    EXPECT_EQ(commas, c.commas);
    for (int i = 0; i < 2; ++i) {
      auto& sign = stage.number->Signs[size_t(i)].gameObject;
      EXPECT_EQ(sign->activeSelf(), i == c.sign);
      if (i == c.sign) EXPECT_NEAR(sign->localPosition().x, c.signX, 1e-9);
      EXPECT_EQ(sign->localPosition().y, 3);
    }
  }
}

TEST(UINumber, childrenThatAreNoDigits) {
  Numbers stage;
  stage.digits[2]->object()->name = "x";
  std::vector<std::string> warnings;
  Log::written.add([&](LogLevel level, const std::string& text, const std::string&) {
    if (level == LogLevel::Warning) warnings.push_back(text);
  });
  stage.Start();
  ASSERT_EQ(warnings.size(), 1u);
  EXPECT_NE(warnings[0].find("number/x"), std::string::npos);
  EXPECT_EQ(stage.number->NumberSprites().size(), 4u);

  auto empty = Object::create("empty")->add<UINumber>();
  empty->SetValue(12);
  EXPECT_EQ(empty->Value(), 0u);
  EXPECT_EQ(empty->Bounds, Rect());
  EXPECT_EQ(stage.game.errors(), std::vector<std::string>());
}

TEST(UINumber, ofTextures) {
  Stage stage;
  auto object = Object::create("number", stage.AddPanel("panel")->object());
  auto digit = Object::create("0", object)->add<UITexture>();
  auto number = object->add<UINumberTexture>();
  std::vector<Shared<Texture>> digits;
  for (int i = 0; i < 10; ++i) digits.push_back(Texture::create(4, 4));
  number->SetCache(digits);
  number->SetValue(7);
  EXPECT_EQ(digit->MainTexture(), digits[7]);
}
