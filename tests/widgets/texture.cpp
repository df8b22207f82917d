/*
 * Checks which material a texture widget draws with. The first test puts three widgets with one
 * texture into batch mode, changes them step by step and compares draw calls and materials after
 * each step. The second takes a widget that doesn't batch: it alters its own material, but leaves
 * one that was handed to it alone. That test then goes on to UVs, size and cloning. Both build
 * their widgets with AddTexture, below a panel of a fresh stage.
 */
#include "tests/widgets/stage.h"
#include "widgets/ui_texture.h"

namespace {

Ref<UITexture> AddTexture(Ref<UIPanel> panel, Shared<Texture> texture, bool isBatch) {
  auto object = Object::create("texture", panel->object());
  object->setLocalScale({20, 20, 1});
  auto widget = object->add<UITexture>();
  widget->SetIsBatchRendering(isBatch);
  widget->SetMainTexture(texture);
  return widget;
}

}  // namespace

TEST(TextureWidget, ABatchSharesItsMaterial) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto cover = Texture::create(8, 8), other = Texture::create(8, 8);
  std::vector<Ref<UITexture>> widgets;
  for (int i = 0; i < 3; ++i) widgets.push_back(AddTexture(panel, cover, true));
  auto calls = [&] {
    stage.game.step();
    return findAll<UIDrawCall>().size();
  };
  EXPECT_EQ(calls(), 1u);
  // Weak, so that the test doesn't keep the material alive itself and can see at the end that it
  // went with its last widget.
  std::weak_ptr<Material> shared = widgets[0]->GetMaterial();
  EXPECT_EQ(shared.lock()->mainTexture, cover);

  struct Case {
    const char* what;
    std::function<void()> change;
    size_t calls;
    bool isShared;  // by the first two
  } cases[] = {
      {"another texture",  [&] { widgets[0]->SetMainTexture(other); },                  2, false},
      {"and back",         [&] { widgets[0]->SetMainTexture(cover); },                  1, true },
      {"another shader",   [&] { widgets[0]->SetShader("Unlit/Additive Colored"); },    2, false},
      {"by its material",  [&] { widgets[0]->SetMaterial(widgets[1]->GetMaterial()); }, 1, true },
      {"on its own",       [&] { widgets[0]->SetIsBatchRendering(false); },             2, false},
      {"together again",   [&] { widgets[0]->SetIsBatchRendering(true); },              1, true },
      {"one is destroyed", [&] { widgets[2]->object()->destroyNow(); },                 1, true },
  };
  // The cases build on each other: "and back" only means something after "another texture", and
  // the widget that is destroyed last stays gone for the checks below.
  for (auto& c : cases) {
    c.change();
    EXPECT_EQ(calls(), c.calls) << c.what;
    EXPECT_EQ(widgets[0]->GetMaterial() == widgets[1]->GetMaterial(), c.isShared) << c.what;
    EXPECT_EQ(widgets[0]->GetMaterial()->mainTexture, widgets[0]->MainTexture()) << c.what;
    EXPECT_EQ(widgets[0]->GetMaterial()->shader, widgets[0]->Shader()) << c.what;
  }
  // Two widgets still use it here. It has to go with them, not earlier.
  EXPECT_FALSE(shared.expired());
  for (int i = 0; i < 2; ++i) widgets[size_t(i)]->object()->destroyNow();
  EXPECT_EQ(calls(), 0u);
  EXPECT_TRUE(shared.expired());
}

TEST(TextureWidget, onItsOwn) {
  Stage stage;
  auto panel = stage.AddPanel("panel");
  auto cover = Texture::create(8, 6), other = Texture::create(8, 8);
  auto widget = AddTexture(panel, cover, false);
  auto material = widget->GetMaterial();
  EXPECT_EQ(material->shader, "Unlit/Texture");
  widget->SetMainTexture(other);
  EXPECT_EQ(widget->GetMaterial(), material);
  EXPECT_EQ(material->mainTexture, other);

  auto glow = Material::create("Unlit/Additive Colored");
  glow->mainTexture = cover;
  widget->SetMaterial(glow);
  EXPECT_FALSE(widget->HasDynamicMaterial());
  EXPECT_EQ(widget->MainTexture(), cover);
  EXPECT_EQ(widget->Shader(), glow->shader);
  widget->SetMainTexture(other);  // never changes what others may use too
  EXPECT_EQ(glow->mainTexture, cover);
  EXPECT_EQ(widget->MainTexture(), other);
  EXPECT_EQ(widget->GetMaterial()->shader, glow->shader);
  widget->SetMaterial(nullptr);  // it makes itself another one
  EXPECT_EQ(widget->GetMaterial()->mainTexture, other);

  stage.game.step();
  widget->uvRect = {0.5, 0, 0.5, 0.5};
  stage.game.step();
  // Half of the texture's width, which Drawn gives in thousandths.
  EXPECT_EQ(Drawn()[0].u, 500);
  widget->SetMainTexture(cover);
  widget->MakePixelPerfect();
  // The part that uvRect shows counts, not the whole texture: half of 8 by half of 6 is 4 x 3.
  EXPECT_EQ(widget->object()->localScale(), Vec3(4, 3, 1));

  // The clone is made while the original shows cover, and must keep it when the original moves on
  // to another texture.
  auto copy = widget->object()->clone(panel->object())->get<UITexture>();
  widget->SetMainTexture(other);
  EXPECT_EQ(copy->MainTexture(), cover);
}
