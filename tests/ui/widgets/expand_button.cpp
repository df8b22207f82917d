#include "ui/widgets/expand_button.h"

#include "tests/support/picture.h"

namespace {

struct Styled {
  Headless game;
  Ref<ExpandButton> button;

  explicit Styled(bool interactable = true) {
    auto object = picture("Buy", {}, {200, 60});
    object->setActive(false);
    button = object->add<ExpandButton>();
    button->setInteractable(interactable);
    auto part = [&](std::string_view name, double width = 20) {
      return picture(name, {}, {width, 20}, object)->get<Image>();
    };
    button->basics = part("Face");
    button->disabled = part("Cover");
    button->disabled->object()->setActive(false);
    button->icon = part("Icon", 30);
    button->label = Object::create("Text", object, true)->add<Label>();
    button->label->object()->setSizeDelta({80, 20});
    button->label->text = "Buy";
    button->priceBase = part("Price");
    button->priceIcon = part("Ruby");
    button->priceLabel = Object::create("PriceText", object, true)->add<Label>();
    button->followers = {part("Follower"), nullptr};
    button->selectEffect = part("Select")->object();
    button->layoutType = ExpandButton::LayoutType::Both;
  }
  void Open() {
    button->object()->setActive(true);
    game.step();
  }
};

using Parts = ExpandButton::LayoutType;

}  // namespace

TEST(ExpandButton, pressed) {
  for (auto type : {ExpandButton::PressedType::Normal, ExpandButton::PressedType::Cover}) {
    Styled s;
    s.button->SetPressedType(type);
    s.Open();
    s.game.touch(0, TouchPhase::Began, screenMiddle + Vec2{90, 0});
    s.game.run(0.3);
    Color pressed = s.button->colors[Button::Pressed];
    EXPECT_EQ(s.button->target->drawnTint(), pressed);
    EXPECT_EQ(s.button->followers[0]->drawnTint(), type == ExpandButton::PressedType::Normal ? pressed : Color());
  }
}

TEST(ExpandButton, disabledByFading) {
  Styled s;
  s.Open();
  s.button->basics->color = {1, 0, 0};
  s.button->setInteractable(false);
  EXPECT_EQ(s.button->basics->color, Color(1, 0, 0, 0.3f));
  EXPECT_EQ(s.button->followers[0]->color.a, 0.3f);
  s.button->setInteractable(true);
  EXPECT_EQ(s.button->basics->color, Color(1, 0, 0));
}

TEST(ExpandButton, disabledByACover) {
  Styled s;
  s.button->SetDisabledType(ExpandButton::DisabledType::Cover);
  s.button->labelNormalColor = {0, 0, 1};
  s.button->priceType = ExpandButton::PriceType::Ruby;
  s.Open();
  for (bool can : {true, false, true}) {
    s.button->setInteractable(can);
    EXPECT_EQ(s.button->BasicsVisible(), can);
    EXPECT_EQ(s.button->disabled->object()->activeSelf(), !can);
    EXPECT_EQ(s.button->IconColor(), can ? Color(0, 0, 1) : Color(Color32{119, 119, 119, 255}));
    EXPECT_EQ(s.button->TextColor(), s.button->IconColor());
    EXPECT_EQ(s.button->priceIcon->color.a, can ? 1 : 0.3f);
    EXPECT_EQ(s.button->priceLabel->object()->activeSelf(), can);
  }
}

TEST(ExpandButton, neverEnabledItKeepsTheLookOfItsLayout) {
  Styled s(false);
  s.button->SetDisabledType(ExpandButton::DisabledType::Cover);
  s.Open();
  EXPECT_TRUE(s.button->BasicsVisible());
}

TEST(ExpandButton, iconAndLabelStandSideBySide) {
  Styled s;
  s.Open();
  s.button->isAlignment = true;
  s.button->padding = 10;
  s.button->icon->object()->setLocalScale({2, 2, 1});  // 60 wide, and the label 80
  s.button->SetText("Buy");                            // what it shows already
  EXPECT_EQ(s.button->icon->object()->localPosition().x, 0);
  s.button->SetText("Sell");
  EXPECT_EQ(s.button->icon->object()->localPosition().x, -45);
  EXPECT_EQ(s.button->label->object()->localPosition().x, 35);
  s.button->alignmentType = ExpandButton::AlignmentType::LabelAndIcon;
  s.button->ResetPosition();
  EXPECT_EQ(s.button->icon->object()->localPosition().x, 45);
  EXPECT_EQ(s.button->label->object()->localPosition().x, -35);
}

TEST(ExpandButton, styles) {
  Styled s;
  s.Open();
  auto shown = [](Ref<Component> part) { return part->object()->activeSelf(); };
  struct Case {
    Parts type;
    bool icon, label;
    std::string text;
  } cases[] = {
      {Parts::Icon, true,  false, ""   },
      {Parts::Text, false, true,  "Buy"},
      {Parts::None, false, false, "Buy"},
      {Parts::Both, true,  true,  "Buy"},
  };
  for (auto& c : cases) {
    s.button->SetLayoutType(c.type, false);
    EXPECT_EQ(std::tuple(shown(s.button->icon), shown(s.button->label), s.button->Text()),
              std::tuple(c.icon, c.label, c.text));
  }

  s.button->SetButtonType(ExpandButton::ButtonType::Cyan, false);
  EXPECT_TRUE(s.button->selectEffect->activeSelf());
  s.button->SetButtonType(ExpandButton::ButtonType::None, true);
  EXPECT_EQ(s.button->buttonType, ExpandButton::ButtonType::Cyan);

  s.button->SetPriceType(ExpandButton::PriceType::Diamond, false);
  s.button->SetPrice("300");
  s.button->SetPriceType(ExpandButton::PriceType::None, true);
  EXPECT_FALSE(shown(s.button->priceBase));
  EXPECT_TRUE(s.button->UsePriceTag());
  EXPECT_EQ(s.button->Price(), "300");
}
