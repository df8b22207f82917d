#include "tests/support/test.h"

namespace {

class NoticePopup : public Component {
 public:
  Ref<Label> title;
  Ref<Button> btnOk;
  std::vector<Ref<Label>> messageText;
  float fixedHeight = 0;

  void whenCreated() override {
    Super::whenCreated();
    startTask(CloseLater(2));
  }
  void OnClick(Ref<Object> clicked) {
    if (clicked == btnOk->object()) object()->destroy();
  }
  Task CloseLater(double wait) {
    co_await seconds(wait);
    co_await tween(0.2, Ease::OutQuad, [this](double t) { title->color.a = float(1 - t); });
    object()->destroy();
  }
  FIELDS(NoticePopup, Component, title, btnOk, messageText, fixedHeight, OnClick)
};
COMPONENT(NoticePopup)
Layouts::For<NoticePopup> notice{"Prefabs/Popup/System/Popup_Notice_1Btn"};

}  // namespace

TEST(Notice, closesOnOk) {
  Headless game;
  auto popup = Layouts::make("Prefabs/Popup/System/Popup_Notice_1Btn");
  game.step();
  game.tap("Popup_Notice_1Btn/btnOk");
  game.step();
  EXPECT_FALSE(popup);
}

TEST(Notice, closesByItself) {
  Headless game;
  auto popup = Layouts::make("Prefabs/Popup/System/Popup_Notice_1Btn");
  game.run(2.1);
  ASSERT_TRUE(popup);
  float alpha = popup->get<NoticePopup>()->title->color.a;
  EXPECT_GT(alpha, 0);
  EXPECT_LT(alpha, 1);
  game.run(0.2);
  EXPECT_FALSE(popup);
}
