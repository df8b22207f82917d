#pragma once
#include "tests/support/test.h"
#include "widgets/ui_panel.h"
#include "widgets/ui_root.h"
#include "widgets/ui_sprite.h"

// A picture of sprites that are all 16 x 8 pixels: "s0" at the left, then "s1" to "s3". Below "s0" lies "padded".
inline Shared<UIAtlas> MakeAtlas(std::string_view name = "atlas") {
  auto atlas = std::make_shared<UIAtlas>();
  atlas->name = name;
  atlas->spriteMaterial = Material::create("Unlit/Transparent Colored");
  atlas->spriteMaterial->name = name;
  atlas->spriteMaterial->mainTexture = Texture::create(64, 32);
  for (int i = 0; i < 4; ++i) {
    UIAtlas::Sprite sprite;
    sprite.name = fmt::format("s{}", i);
    sprite.outer = {16.0 * i, 0, 16, 8};
    atlas->spriteList.push_back(sprite);
  }
  UIAtlas::Sprite padded{
      "padded", {0, 8, 16, 8},
       0.25, 0.1, 0.5, 0
  };
  atlas->spriteList.push_back(padded);
  return atlas;
}

// One widget unit is one pixel, and (0, 0) the middle of the screen.
struct Stage {
  Headless game;
  Ref<Camera> camera = Object::create("camera")->add<Camera>();
  Ref<UIRoot> root = Object::create("root")->add<UIRoot>();
  Shared<UIAtlas> atlas = MakeAtlas();

  Stage() {
    camera->size = 1;
    root->automatic = false;
    root->minimumHeight = root->manualHeight = root->maximumHeight = 640;
  }

  Ref<UIPanel> AddPanel(std::string_view name, bool fixedRendering = false) {
    auto panel = Object::create(name, root->object())->add<UIPanel>();
    panel->fixedRendering = fixedRendering;
    return panel;
  }
  Ref<UISprite> AddSprite(Ref<UIPanel> panel, Name sprite, Vec3 place = {}, Vec2 size = {16, 8}) {
    return AddSprite(panel->object(), atlas, sprite, place, size);
  }
  static Ref<UISprite> AddSprite(Ref<Object> parent, Shared<UIAtlas> atlas, Name sprite, Vec3 place, Vec2 size) {
    auto object = Object::create(sprite.Text(), parent);
    object->setLocalPosition(place);
    object->setLocalScale({size.x, size.y, 1});
    auto made = object->add<UISprite>();
    made->SetAtlas(atlas);
    made->SetSpriteName(sprite);
    return made;
  }
};

// What is drawn, as it lies in the widget tree's units around the middle of the screen: one entry a quad, in order.
struct DrawnQuad {
  int left, bottom, right, top;  // rounded
  int u, v;                      // thousandths, of the lower left corner
  Color32 color;
  bool operator==(const DrawnQuad&) const = default;
  friend std::ostream& operator<<(std::ostream& out, const DrawnQuad& q) {
    return out << fmt::format("[{},{} {},{} uv {},{} #{:02x}{:02x}{:02x}{:02x}]", q.left, q.bottom, q.right, q.top, q.u,
                              q.v, q.color.r, q.color.g, q.color.b, q.color.a);
  }
};

inline std::vector<DrawnQuad> QuadsOf(const MeshRenderer& renderer) {
  std::vector<DrawnQuad> quads;
  if (!renderer.mesh) return quads;
  auto& mesh = *renderer.mesh;
  auto unit = [&](Vec3f p) {
    Vec3 world = renderer.object()->toWorld().point({p.x, p.y, p.z}) * 320;
    return std::pair(roundEven(world.x), roundEven(world.y));
  };
  for (size_t i = 0; i < mesh.vertices.size(); i += 4) {
    auto [right, top] = unit(mesh.vertices[i]);
    auto [left, bottom] = unit(mesh.vertices[i + 2]);
    auto uv = mesh.uvs[i + 2];
    if (left == right && top == bottom) continue;  // what has fallen away
    quads.push_back({left, bottom, right, top, roundEven(uv.x * 1000), roundEven(uv.y * 1000), mesh.colors[i]});
  }
  return quads;
}

inline std::vector<DrawnQuad> Drawn() {  // by all draw calls, in their order
  auto renderers = findAll<MeshRenderer>();
  std::stable_sort(renderers.begin(), renderers.end(), [](auto& a, auto& b) { return a->order < b->order; });
  std::vector<DrawnQuad> all;
  for (auto& renderer : renderers)
    for (auto& quad : QuadsOf(*renderer)) all.push_back(quad);
  return all;
}
