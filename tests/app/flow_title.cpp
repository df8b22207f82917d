#include "app/texts/flow_title.h"

#include "engine/layout_files.h"
#include "tests/support/test.h"

namespace {

struct Line {
  Headless game;
  Ref<FlowTitle> title = makeTree("fragments", "flow_title", "", {})->get<FlowTitle>();

  explicit Line(Label::Align align) {
    title->firstText->align = align;
    title->textDistance = 40;
    title->waitTime = 1;
    title->movespeed = 60;
    title->limitWidth = 200;
  }
  double first() const { return title->firstText->object()->anchoredPosition().x; }
  double second() const { return title->secondText->object()->anchoredPosition().x; }
};

const std::string longText = "A title that is certainly wider than two hundred units";

}  // namespace

TEST(FlowTitle, runsRoundAndRound) {
  Line line(Label::MiddleLeft);
  line.title->SetText(longText);
  double turn = line.title->firstText->preferredWidth() + 40;
  EXPECT_TRUE(line.title->FlowAnimationOn());
  EXPECT_DOUBLE_EQ(line.second(), turn);
  line.game.run(0.9);
  EXPECT_EQ(line.first(), 0);  // waits
  line.game.run(1.1);
  EXPECT_NEAR(line.first(), -60, 2);
  EXPECT_NEAR(line.second() - line.first(), turn, 2);
  line.game.run(turn / 60);  // the first one has gone out at the left and come back at the right
  EXPECT_NEAR(line.first() - line.second(), turn, 2);
}

TEST(FlowTitle, standsWhenItFits) {
  Line line(Label::MiddleCenter);
  auto shown = [&] { return line.title->secondText->object()->activeSelf(); };
  line.title->SetText("Short");
  EXPECT_EQ(line.first(), 100);
  EXPECT_FALSE(shown() || line.title->FlowAnimationOn());

  line.title->SetText(longText);
  EXPECT_EQ(line.first(), 0);
  EXPECT_TRUE(shown());
  line.title->limitWidth = float(line.title->firstText->preferredWidth());  // exactly as wide
  line.title->SetText(longText);
  EXPECT_EQ(line.first(), line.title->limitWidth * 0.5);
  EXPECT_FALSE(shown());
}
