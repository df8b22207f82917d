#include "widgets/widget_extension.h"

#include "content/types.h"
#include "tests/widgets/stage.h"
#include "widgets/ui_follower.h"

namespace {

// Downloads that end when the test says so, in any order.
struct Loads {
  struct Load : TextureLoad {
    WidgetPorts::TextureLoaded done;
    bool isCancelled = false, isFinished = false;
    void Cancel() override { isCancelled = true; }
    bool IsFinished() const override { return isFinished; }
    void Finish(Shared<Texture> texture) {
      isFinished = true;
      done(texture);
    }
  };
  std::vector<std::shared_ptr<Load>> all;

  Loads() {
    WidgetPorts::LoadTexture = [this](const TexturePath&, WidgetPorts::TextureLoaded done) -> Shared<TextureLoad> {
      all.push_back(std::make_shared<Load>());
      all.back()->done = std::move(done);
      return all.back();
    };
  }
};

struct Pictures : Stage {
  Loads loads;
  Ref<UITexture> widget = Object::create("picture", AddPanel("panel")->object())->add<UITexture>();
  std::vector<bool> answers;
  Shared<DownloadPath> path =
      std::make_shared<DownloadPath>(WWWFile::TYPE::Texture, "http://127.0.0.1/a.png?v=1", "/a.i.bytes");
  Shared<Texture> first = Texture::create(20, 10), second = Texture::create(40, 30), builtIn = Texture::create(8, 8);

  void Ask(const TexturePath& path, bool isAutoVisible = false) {
    UIWidgetExtension::SetTexture(widget, path, true, isAutoVisible, [this](bool ok) { answers.push_back(ok); });
  }
};

}  // namespace

TEST(SetTexture, onlyTheNewestCounts) {
  Pictures stage;
  stage.Ask(stage.path);
  stage.Ask(stage.path, true);
  EXPECT_TRUE(stage.loads.all[0]->isCancelled);
  EXPECT_FALSE(stage.widget->enabled());
  stage.loads.all[1]->Finish(stage.second);
  stage.loads.all[0]->Finish(stage.first);  // too late
  EXPECT_EQ(stage.widget->MainTexture(), stage.second);
  EXPECT_EQ(stage.widget->object()->localScale(), Vec3(40, 30, 1));
  EXPECT_TRUE(stage.widget->enabled());
  EXPECT_EQ(stage.answers, std::vector{true});
}

TEST(SetTexture, builtInPictures) {
  Pictures stage;
  stage.Ask({stage.path, stage.builtIn}, true);
  stage.loads.all[0]->Finish(nullptr);
  EXPECT_EQ(stage.widget->MainTexture(), stage.builtIn);
  EXPECT_TRUE(stage.widget->enabled());

  stage.Ask(stage.path);
  stage.Ask(stage.builtIn);
  stage.loads.all[1]->Finish(stage.first);  // asked for before the built-in one
  EXPECT_EQ(stage.widget->MainTexture(), stage.builtIn);
  EXPECT_EQ(stage.answers, (std::vector{false, false}));
}

TEST(SetTexture, widgetGoneMeanwhile) {
  Pictures stage;
  stage.Ask(stage.path);
  stage.widget->object()->destroyNow();
  stage.loads.all[0]->Finish(stage.first);
  EXPECT_EQ(stage.answers, std::vector<bool>());
}

TEST(WidgetExtension, twoSideBySide) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto left = stage.AddSprite(panel, "s0", {}, {30, 10}), right = stage.AddSprite(panel, "s1", {}, {50, 10});
  struct Case {
    UIWidget::Pivot left, right;
    double a, b;
  } cases[] = {
      {UIWidget::Left,   UIWidget::Left,  -45, -5},
      {UIWidget::Center, UIWidget::Top,   -30, 20},
      {UIWidget::Right,  UIWidget::Right, -15, 45},
  };
  for (auto& c : cases) {
    left->pivot = c.left;
    right->pivot = c.right;
    auto places = UIWidgetExtension::CalculateCenterLeftRight(*left, *right, 10);
    EXPECT_EQ(std::pair(places.posA, places.posB), std::pair(c.a, c.b));
  }
}

TEST(WidgetExtension, scalesAndFollowers) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  panel->object()->setLocalScale({2, 2, 1});
  auto group = Object::create("group", panel->object());
  group->setLocalScale({3, 0.5, 1});
  auto sprite = Stage::AddSprite(group, stage.atlas, "s0", {5, 6, 7}, {10, 10});
  EXPECT_EQ(WidgetExtension::LastWidgetScale(*sprite), Vec3(30, 5, 1));
  EXPECT_EQ(WidgetExtension::LastRootScale(sprite->object()), Vec3(60, 10, 1));

  auto follower = Object::create("follower")->add<UIFollower>();
  follower->target = sprite->object();
  stage.game.step();
  EXPECT_EQ(follower->object()->localPosition(), Vec3(5, 6, 7));
}
