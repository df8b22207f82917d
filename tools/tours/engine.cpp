// One picture of everything that the engine can show.
#include "engine/core.h"
#include "engine/drive.h"

namespace engine {

namespace {

Ref<Object> add(std::string_view name, Vec2 at, Vec2 size, Ref<Object> parent = {}) {
  auto object = Object::create(name, parent, true);
  object->setAnchoredPosition(at);
  object->setSizeDelta(size);
  return object;
}

void note(std::string_view text, Vec2 at) {
  auto label = add("note", at, {250, 30})->add<Label>();
  label->text = text;
  label->fontSize = 16;
}

// --- Meshes, with every way to blend, to clip and to be lit.
void meshes(Headless& game) {
  auto root = Object::create("meshes");
  auto camera = Object::create("camera", root)->add<Camera>();
  camera->background = {0.1f, 0.1f, 0.3f};
  Object::create("light", root)->add<Light>()->object()->setRotation(Quat::degrees({20, 30, 0}));
  struct Shown {
    std::string_view shader;
    std::map<std::string, Material::Setting, std::less<>> values;
  } all[] = {
      {"Unlit/Texture",                             {}                                    },
      {"Unlit/Transparent Colored (HardClip)",      {}                                    },
      {"Unlit/Transparent Colored (SoftClip)",      {{"_ClipSharpness", Vec4{3, 3, 0, 0}}}},
      {"Unlit/Transparent Colored (DynamicFont)",   {}                                    },
      {"Unlit/Transparent SrcAlpha One (SoftClip)", {{"_ClipSharpness", Vec4{3, 3, 0, 0}}}},
      {"Unlit/Additive Colored",                    {}                                    },
      {"Lit/Texture",                               {}                                    },
      {"Unlit/Dissolve",
       {{"_1stTex", Resources::load<Texture>("first")},
        {"_2ndTex", Resources::load<Texture>("second")},
        {"_DissolvePow", 0.5f}}                                                           },
  };
  for (size_t i = 0; i < std::size(all); ++i) {
    Vec2 at{double(i % 4) * 270 - 405, i < 4 ? 170.0 : -130.0};
    auto object = Object::create(all[i].shader, root);
    object->setLocalPosition(at);
    object->setLocalScale({220, 180, 1});
    object->setLocalRotation(Quat::degrees({0, i == 6 ? 40.0 : 0, 10}));
    auto material = Material::create(all[i].shader);
    material->mainTexture = Resources::load<Texture>("picture");
    material->color = {1, 1, 1, 0.7f};
    if (all[i].shader.find("Clip") != all[i].shader.npos) material->textureScale = {2.3, 2.3};
    material->values = all[i].values;
    auto renderer = object->add<MeshRenderer>();
    renderer->mesh = Mesh::quad();
    renderer->materials = {material};
    note(all[i].shader.substr(all[i].shader.find('/') + 1), at - Vec2{0, 140});
  }
  game.step();
  game.stop("meshes");
}

// --- What lies in masks, upright and turned, and what flies.
void masksAndParticles(Headless& game) {
  for (double turned : {0.0, 30.0}) {
    auto mask = add("mask", {turned * 16 - 400, 0}, {300, 300});
    mask->setLocalRotation(Quat::degrees({0, 0, turned}));
    mask->add<Mask>();
    auto inner = add("inner mask", {60, 60}, {300, 300}, mask);
    inner->add<Mask>();
    add("picture", {}, {600, 600}, inner)->add<Image>()->sprite = Resources::load<Sprite>("picture");
    auto text = add("text", {-40, -40}, {300, 80}, inner)->add<Label>();
    text->text = "cut by both masks";
    text->color = {0.2f, 0, 0.4f};
  }
  auto sparks = add("sparks", {400, 0}, {100, 100})->add<ParticleSystem>();
  sparks->startColor = {1, 0.8f, 0.3f};
  sparks->rate = 40;
  game.run(1.5);
  game.stop("masks and particles");
}

Tour tour{"engine", [](Headless& game) {
            for (auto show : {meshes, masksAndParticles}) {
              show(game);
              for (auto& root : std::vector(Core::roots())) root->destroyNow();
            }
          }};

}  // namespace

}  // namespace engine
