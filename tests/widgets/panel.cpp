/*
 * Builds panels of sprites, steps the game and compares the quads, draw calls and vertex counts
 * that result with what the widgets should give. Most checks read the meshes back through Drawn(),
 * which leaves out quads that have shrunk to a point, while Vertices() still counts them; the two
 * together tell a hidden widget from a removed one. Changes to widgets take effect in the next
 * step, so a check comes after a step unless the test is about that very delay. Later tests cover
 * the clip area, culling by groups and the scale of the root.
 */
#include <random>

#include "tests/widgets/stage.h"
#include "widgets/ui_panel.h"
#include "widgets/ui_rect_culling.h"
#include "widgets/ui_texture.h"

namespace {

using Names = std::vector<std::string>;

Names DrawnNames() {  // by their place in the atlas
  Names names;
  for (auto& quad : Drawn()) names.push_back(fmt::format("s{}", quad.u / 250));
  return names;
}

int DrawCalls() { return int(findAll<UIDrawCall>().size()); }
size_t Vertices() {  // of the only draw call
  auto renderer = findFirst<MeshRenderer>();
  // No renderer or no mesh counts as 0.
  return renderer && renderer->mesh ? renderer->mesh->vertices.size() : 0;
}

}  // namespace

TEST(Panel, drawsFartherWidgetsFirstThenByDepth) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto near = stage.AddSprite(panel, "s0", {0, 0, 0});
  auto above = stage.AddSprite(panel, "s1", {0, 0, 5});
  auto below = stage.AddSprite(panel, "s2", {0, 0, 5});
  // The lowest depth of the three, and still drawn last: the distance decides first, and depth
  // only between widgets at the same distance.
  near->depth = -10;
  above->depth = 1;
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (Names{"s2", "s1", "s0"}));
  EXPECT_EQ(DrawCalls(), 1);

  below->depth = 2;
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (Names{"s1", "s2", "s0"}));
  near->object()->setLocalPosition({0, 0, 9});
  stage.game.step();
  EXPECT_EQ(DrawnNames(), (Names{"s0", "s1", "s2"}));
}

// Random changes; after each frame the picture is what the widgets say of themselves.
class RandomPanels {
 public:
  // Twelve sprites, dealt in turn to the two panels. Those at 0, 3, 6 and 9 start hidden, so the
  // first frames also meet widgets that were never shown.
  explicit RandomPanels(bool fixedRendering)
      : panels{stage.AddPanel("a", fixedRendering), stage.AddPanel("b", fixedRendering)} {
    for (int i = 0; i < 12; ++i) {
      sprites.push_back(stage.AddSprite(panels[size_t(i % 2)], fmt::format("s{}", i % 4), {i * 20.0, 0, i * 1.0}));
      sprites.back()->object()->setActive(i % 3 != 0);
    }
  }

  void Frame() {
    // One to four changes before a single step, and the same sprite may be hit more than once, so
    // changes also meet each other within a frame.
    for (int changes = 1 + Any(4); changes > 0; --changes) Change(*sprites[size_t(Any(12))]);
    stage.game.step();
  }
  // Reckoned from the widgets alone, without a look at the meshes. Both lists are sorted as text,
  // since DrawnQuad has no order of its own; the drawing order is left to IsSortedByDepth.
  Names Expected() {
    Names all;
    for (auto& sprite : sprites) {
      if (!sprite->Visible()) continue;
      // The root's scale is 2 / 640, so 320 turns world units back into widget units. Around the
      // middle the sprites reach 8 to the sides and 4 up and down, as they are 16 x 8 and no
      // change here touches their size.
      Vec3 middle = sprite->object()->position() * 320;
      Rect uv = sprite->OuterUV();
      all.push_back(testing::PrintToString(DrawnQuad{roundEven(middle.x - 8), roundEven(middle.y - 4),
                                                     roundEven(middle.x + 8), roundEven(middle.y + 4),
                                                     roundEven(uv.x * 1000), roundEven(uv.y * 1000), sprite->color}));
    }
    std::sort(all.begin(), all.end());
    return all;
  }
  static Names Shown() {
    Names all;
    for (auto& quad : Drawn()) all.push_back(testing::PrintToString(quad));
    std::sort(all.begin(), all.end());
    return all;
  }
  static bool IsSortedByDepth() {
    for (auto& renderer : findAll<MeshRenderer>()) {
      // Starts anew with each renderer, because the order by distance holds within a mesh and not
      // across draw calls.
      float last = std::numeric_limits<float>::max();
      for (auto& vertex : renderer->mesh->vertices) {
        if (vertex.x == 0 && vertex.y == 0 && vertex.z == 0) continue;  // has fallen away
        if (vertex.z > last) return false;
        last = vertex.z;
      }
    }
    return true;
  }

  // Must stay declared before the panels: members are initialized in the order of declaration, and
  // the panels are made by the stage. It is also destroyed after them.
  Stage stage;

 private:
  std::array<Ref<UIPanel>, 2> panels;
  std::vector<Ref<UISprite>> sprites;
  Shared<UIAtlas> other = MakeAtlas("other");
  // A fixed seed, so a failure comes back in the same frame, and both ways of rendering go through
  // the same changes.
  std::mt19937 random{7};

  // From 0 to count - 1. The plain remainder gives the same numbers with any standard library,
  // which std::uniform_int_distribution does not promise.
  int Any(int count) { return int(random() % unsigned(count)); }
  void Change(UISprite& sprite) {
    auto object = sprite.object();
    switch (Any(8)) {
      case 0:
        return object->setActive(!object->activeSelf());
      case 1:
        return sprite.setEnabled(!sprite.enabled());
      case 2:
        // x runs from -200 to 199, y from -150 to 149 and z from 1 to 40.
        return object->setLocalPosition({Any(400) - 200.0, Any(300) - 150.0, 1.0 + Any(40)});
      case 3:
        // The widget is asked to look at its parent right after the move, in the same change.
        return object->setParent(panels[size_t(Any(2))]->object()), sprite.CheckParent();
      case 4:
        // Both atlases have the same layout but their own material, so the widget changes its draw
        // call while its uvs stay as they were.
        return sprite.SetAtlas(Any(2) ? other : stage.atlas);
      case 5:
        return sprite.SetSpriteName(fmt::format("s{}", Any(4)));
      case 6:
        return void(sprite.color = Color32{uint8_t(Any(256)), 0, 0, 255});
      case 7:
        return panels[size_t(Any(2))]->object()->setLocalPosition({double(Any(9)), 0, double(Any(3))});
    }
  }
};

TEST(Panel, showsWhatItsWidgetsSay) {
  for (bool fixedRendering : {false, true}) {
    RandomPanels panels(fixedRendering);
    for (int frame = 0; frame < 300; ++frame) {
      panels.Frame();
      ASSERT_EQ(panels.Shown(), panels.Expected()) << "frame " << frame << (fixedRendering ? ", fixed" : "");
      ASSERT_TRUE(panels.IsSortedByDepth()) << "frame " << frame;
    }
    EXPECT_EQ(panels.stage.game.errors(), Names());
  }
}

TEST(Panel, renderSetsEndWithTheirLastWidget) {
  Stage stage;
  auto panel = stage.AddPanel("panel"), other = stage.AddPanel("other");
  auto first = stage.AddSprite(panel, "s0"), second = stage.AddSprite(panel, "s1");
  auto step = [&] {
    stage.game.step();
    return Vertices();
  };
  EXPECT_EQ(step(), 8u);
  // Stays off for the rest of the test, so the first sprite alone decides below whether a draw
  // call is left.
  second->setEnabled(false);
  EXPECT_EQ(step(), 8u);  // four of them in one point
  EXPECT_EQ(Drawn().size(), 1u);
  // The mesh shrinks one step after the quad has gone from the picture.
  EXPECT_EQ(step(), 4u);

  struct Case {
    const char* what;
    std::function<void()> leave;
    int drawCalls;
  } cases[] = {
      {"switched off", [&] { first->setEnabled(false); },                                                                      0},
      {"hidden",       [&] { first->object()->setActive(false); },                                                             0},
      {"no atlas",     [&] { first->SetAtlas(nullptr); },                                                                      0},
      {"moved",        [&] { first->object()->setParent(other->object()), other->object()->layer = 3, first->CheckParent(); },
       1                                                                                                                        },
      {"destroyed",    [&] { first->object()->destroyNow(); },                                                                 0},
  };
  // "moved" expects 1 because the other panel now draws the sprite. It is not moved back, so
  // "destroyed" empties that other panel.
  for (auto& c : cases) {
    c.leave();
    stage.game.step();
    EXPECT_EQ(DrawCalls(), c.drawCalls) << c.what;
    // The reference turns false with its object, and nothing is left to restore. This case must
    // therefore stay the last.
    if (!first) break;
    first->SetAtlas(stage.atlas);
    first->setEnabled(true);
    first->object()->setActive(true);
    stage.game.step();
    EXPECT_EQ(DrawCalls(), 1) << "after " << c.what;
  }
}

TEST(Panel, fixedRenderingKeepsHiddenWidgetsAndTheMeshsSize) {
  Stage stage;
  auto panel = stage.AddPanel("panel", true);
  stage.AddSprite(panel, "s0");
  auto hidden = stage.AddSprite(panel, "s1", {30, 0});
  hidden->object()->setActive(false);
  // Begins with the state set above, so the widget has its four vertices in the mesh before it was
  // ever shown. Only the number of visible quads changes.
  for (bool isShown : {false, true, false}) {
    hidden->object()->setActive(isShown);
    stage.game.step();
    EXPECT_EQ(panel->Widgets().size, 2);
    EXPECT_EQ(Vertices(), 8u);
    EXPECT_EQ(Drawn().size(), isShown ? 2u : 1u);
  }
  hidden->object()->destroyNow();
  // Switching the panel off removes its draw call. Switched on again it builds a new one, without
  // the sprite destroyed in the meantime.
  panel->object()->setActive(false);
  stage.game.step();
  EXPECT_EQ(DrawCalls(), 0);
  panel->object()->setActive(true);
  stage.game.step();
  EXPECT_EQ(DrawnNames(), Names{"s0"});
}

TEST(Panel, worksOnceAFrameUnlessAsked) {
  Stage stage;
  auto panel = Object::create("older than its root")->add<UIPanel>();
  auto root = Object::create("root")->add<UIRoot>();
  // The factor 320 in Drawn() takes a tree of 640 units for granted.
  root->maximumHeight = 640;
  panel->object()->setParent(root->object());
  auto sprite = stage.AddSprite(panel, "s0");
  stage.game.step();
  EXPECT_EQ(panel->UpdateState(), UIPanel::Finished);
  sprite->color = {0, 0, 0, 1};
  // A second call within the frame finds the state at Finished and leaves the old color in the
  // mesh. Refresh does the work regardless.
  panel->eachFrameLate();
  EXPECT_EQ(Drawn()[0].color, Color32());
  panel->Refresh();
  EXPECT_EQ(Drawn()[0].color, (Color32{0, 0, 0, 255}));

  panel->object()->setLocalPosition({50, 0});  // and no old matrix is left
  stage.game.step();
  // The panel's new x of 50 less half of the sprite's width of 16.
  EXPECT_EQ(Drawn()[0].left, 42);
}

TEST(Panel, takesItsTreeToItsLayer) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto sprite = stage.AddSprite(panel, "s0");
  auto inner = Object::create("inner", panel->object())->add<UIPanel>();
  stage.game.step();
  panel->object()->layer = 5;
  stage.game.step();
  EXPECT_EQ(sprite->object()->layer, 5);
  EXPECT_EQ(findFirst<UIDrawCall>()->object()->layer, 5);
  // A panel inside another keeps its own layer.
  EXPECT_EQ(inner->object()->layer, 0);
  // A layer set on the widget itself does not last: the next step takes it back to the panel's.
  sprite->object()->layer = 2;
  stage.game.step();
  EXPECT_EQ(sprite->object()->layer, 5);
}

// --- The clip area.

TEST(Panel, hidesWhatIsCutOffAsAWhole) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  panel->clipping = UIDrawCall::HardClip;
  // The middle is at (100, 0) and the size 200 x 100, so the area spans 0 to 200 and -50 to 50. A
  // sprite at x = -7 reaches to 1 and is drawn; at -9 it ends at -1 and is not.
  panel->clipRange = {100, 0, 200, 100};
  auto sprite = stage.AddSprite(panel, "s0");
  struct Case {
    Vec3 place;
    size_t drawn;
  } cases[] = {
      {{50, 0},   1},
      {{-7, 0},   1}, // partly inside
      {{-9, 0},   0},
      {{209, 0},  0},
      {{50, 53},  1},
      {{50, 55},  0},
      {{50, -55}, 0},
  };
  for (auto& c : cases) {
    sprite->object()->setLocalPosition(c.place);
    stage.game.run(0.04);
    EXPECT_EQ(Drawn().size(), c.drawn) << c.place.x << ", " << c.place.y;
  }
  panel->clipRange = {100, 0, 0, 0};  // as large as the screen
  stage.game.step();
  EXPECT_EQ(Drawn().size(), 1u);
  // The sprite is still at y = -55, with its upper edge at -51. If the 80 pixels were taken for
  // units, the area would end at -40 and hide it.
  stage.game.setScreen(80, 80);
  stage.game.run(0.04);
  EXPECT_EQ(Drawn().size(), 1u) << "80 pixels are 640 units high";
}

TEST(Panel, aSmallChangeOfTheClipAreaIsNone) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  panel->clipping = UIDrawCall::HardClip;
  panel->clipRange = {0, 0, 100, 100};
  // Its left edge lies at 50 + 1e-5, just outside the area's edge at 50. Widening by 5e-6 moves
  // that edge by half as much, which is too little; after another 2e-5 it is at 50 + 1.25e-5 and
  // touches the sprite.
  stage.AddSprite(panel, "s0", {58 + 1e-5, 0});
  stage.game.step();
  EXPECT_EQ(Drawn().size(), 0u);
  panel->clipRange.z += 5e-6;
  stage.game.step();
  EXPECT_EQ(Drawn().size(), 0u);
  panel->clipRange.z += 2e-5;
  stage.game.step();
  EXPECT_EQ(Drawn().size(), 1u);
}

TEST(Panel, bringsWhatIsDraggedBackIntoItsArea) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  panel->clipping = UIDrawCall::HardClip;
  panel->clipRange = {0, 0, 100, 100};
  struct Case {
    Rect bounds;
    Vec3 expected;
  } cases[] = {
      {{-10, -10, 20, 20},   {0, 0}    },
      {{-70, 0, 40, 20},     {20, 0}   },
      {{40, 45, 40, 20},     {-30, -15}},
      {{-30, -200, 60, 200}, {0, 50}   }, // larger: it covers the area
      {{-30, -90, 60, 200},  {0, 0}    },
  };
  for (auto& c : cases) {
    auto content = Object::create("content", panel->object());
    // The result tells whether the content had to move. The area spans -50 to 50, so bounds from
    // 40 to 80 move by -30. Bounds of 200 in an area of 100 move only if they leave a gap: from
    // -200 to 0 they go up by 50, from -90 to 110 they stay.
    EXPECT_EQ(panel->ConstrainTargetToBounds(content, c.bounds, true), c.expected != Vec3());
    EXPECT_EQ(content->localPosition(), c.expected);
  }

  auto content = Object::create("content", panel->object());
  Stage::AddSprite(content, stage.atlas, "s0", {60, 0}, {20, 20});
  stage.game.step();
  // Without bounds the content is measured by its widgets, here from 50 to 70. With false it
  // glides there: it has not moved yet after the call and arrives at -20 within the second.
  EXPECT_TRUE(panel->ConstrainTargetToBounds(content, false));
  EXPECT_EQ(content->localPosition().x, 0);
  stage.game.run(1);
  EXPECT_EQ(content->localPosition().x, -20);
}

TEST(RectCulling, switchesGroupsByTheirPlace) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  panel->clipping = UIDrawCall::HardClip;
  panel->clipRange = {0, 0, 100, 100};
  auto group = Object::create("group", panel->object());
  Stage::AddSprite(group, stage.atlas, "s0", {0, 0}, {20, 20});
  panel->AddCullingObject(group, true);
  auto culling = panel->RectCulling();
  culling->IsDynamicLayout = true;
  culling->Padding = {20, 0};
  // The area ends at 50, and the padding of 20 keeps the group on at 65 but not at 75. The second
  // 65 shows that a group switched off is still watched and comes back.
  for (auto [x, isActive] : {
           std::pair(0, true), {65,  true },
             {75,  false},
             {65,  true },
             {-90, false}
  }) {
    group->setLocalPosition({double(x), 0});
    stage.game.step();
    EXPECT_EQ(group->activeSelf(), isActive) << x;
  }
  panel->CloseRectCulling();
  EXPECT_FALSE(panel->RectCulling());
}

// --- The root.

TEST(Root, heightInWidgetUnits) {
  Stage stage;
  auto root = Object::create("root")->add<UIRoot>();
  struct Case {
    int screen;
    bool automatic;
    int expected;
  } cases[] = {
      {1080, true,  1080},
      {1440, true,  1080},
      {200,  true,  320 },
      {720,  true,  720 },
      {720,  false, 800 },
  };
  // Automatic takes the screen's height but keeps it within the root's default limits, 320 to 1080
  // here; otherwise the manual height of 800 holds. The scale makes that height two world units,
  // and the adjustment is units per pixel, such as 1080 / 1440 = 0.75.
  for (auto& c : cases) {
    stage.game.setScreen(c.screen * 16 / 9, c.screen);
    root->automatic = c.automatic;
    stage.game.step();
    EXPECT_EQ(root->ActiveHeight(), c.expected);
    EXPECT_DOUBLE_EQ(root->object()->localScale().x, 2.0 / c.expected);
    EXPECT_DOUBLE_EQ(root->PixelSizeAdjustment(), double(c.expected) / c.screen);
  }
}
