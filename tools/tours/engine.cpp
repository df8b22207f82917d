// One picture of everything that the engine can show.
#include "engine/engine.h"

#include "engine/core.h"
#include "engine/drive.h"
#include "tools/demo/video.h"

namespace engine {

namespace {

// Half of 1136 x 640. Positions on a canvas count from its centre while touches count from the
// screen's corner, so this is added to turn one into the other.
constexpr Vec2 middle{568, 320};  // of a screen that has one pixel a unit

// Without a parent the object becomes a root, and the tour's loop at the end clears it away with
// the others.
Ref<Object> add(std::string_view name, Vec2 at, Vec2 size, Ref<Object> parent = {}) {
  auto object = Object::create(name, parent, true);
  object->setAnchoredPosition(at);
  object->setSizeDelta(size);
  return object;
}

// --- What stands on canvases: layouts/dev/engine/NAME.layout.
Ref<Object> page(Headless& game, std::string_view name) {
  auto shown = Layouts::make(fmt::format("dev/engine/{}", name));
  // One frame passes before the caller looks for objects or reads their positions.
  game.step();
  return shown;
}

void pictures(Headless& game) {
  page(game, "pictures");
  game.stop("pictures");
}

void texts(Headless& game) {
  page(game, "texts");
  game.stop("texts");
}

// Brings several states into one picture: a filled password, a text too long for its field, a
// button held down and a field being edited. The finger is lifted only after the picture.
void controls(Headless& game) {
  auto shown = page(game, "controls");
  auto input = [&](std::string_view name) { return shown->find(fmt::format("inputs/{}", name))->get<InputField>(); };
  input("password")->set("secret");
  game.tap("inputs/long");
  game.type("A message that is longer than its field");
  // The position counts from the centre. A button at (100, -50) is touched at (668, 270).
  Vec3 button = shown->find("buttons/pressed")->position();
  game.touch(0, TouchPhase::Began, middle + Vec2{button.x, button.y});
  game.step();
  // Editing begins by a call and not by a tap, because touch 0 still holds the button.
  input("name")->edit();
  game.type("노래하는 고양이들");
  game.press(Key::Left, true);
  game.run(0.4);
  game.stop("controls");
  game.touch(0, TouchPhase::Ended, middle);
  game.step();
}

// Fills two lists with 30 entries each, then shows the songs in motion and the covers pulled too
// far, in the same picture. Odd covers get the frame, even ones the note.
void lists(Headless& game) {
  auto shown = page(game, "lists");
  auto songs = shown->find("songs/viewport/content"), covers = shown->find("covers/viewport/content");
  for (int i = 1; i <= 30; ++i) {
    auto row = Layouts::make("dev/engine/row", songs);
    row->find("title")->get<Label>()->text = fmt::format("Song {}", i);
    auto cover = add("cover", {}, {160, 160}, covers);
    cover->add<Image>()->sprite = Resources::load<Sprite>(i % 2 ? "dev/frame" : "dev/note");
  }
  game.step();
  game.drag(middle + Vec2{-370, -100}, middle + Vec2{-370, 100});  // flies on
  game.touch(0, TouchPhase::Began, middle + Vec2{-100, 140});
  game.step();
  // The first move stays where the touch began and the second goes 100 to the right. The finger
  // remains down during the picture, as the list could spring back once it is let go.
  for (double x : {0, 100}) {  // pulled beyond its end
    game.touch(0, TouchPhase::Moved, middle + Vec2{x, 140});
    game.step();
  }
  game.stop("lists");
  game.touch(0, TouchPhase::Ended, middle);
  game.step();
}

// One clip at several times of its play, and particles after a while.
void moving(Headless& game) {
  auto shown = page(game, "moving");
  double time = 0;
  for (auto& each : shown->find("times")->children()) {
    auto player = each->get<Animation>();
    player->states()[0].time = time;
    // Poses the object at the time just set, without waiting for the clip to get there. The
    // children show 0.0, 0.1, 0.2 s and so on, in their order.
    player->sample();
    each->find("caption")->get<Label>()->text = fmt::format("after {:.1f} s", time);
    time += 0.1;
  }
  // This time is for the particles, which need to spread before the picture.
  game.run(1.5);
  game.stop("moving");
}

// A ball that crosses an evening sky. Below it a bar grows with the time.
void paintEvening(double share, int width, std::span<Color32> pixels) {
  // Only the width is passed, so the height follows from the number of pixels: 46656 / 288 = 162.
  int height = int(pixels.size()) / width;
  // With a share of 0 the ball stands at (28.8, 48.6) in a picture of 288 x 162. Its centre stays
  // between 0.3 and 0.8 of the height, so with a radius of 0.1 it never touches the bar or the
  // upper edge.
  Vec2 ball{(0.1 + 0.8 * share) * width, (0.3 + 0.5 * std::abs(std::sin(share * 9))) * height};
  for (int i = 0; i < int(pixels.size()); ++i) {
    // The integer division i / width gives the row. near is the distance from the ball's centre in
    // radii, so below 1 means inside.
    double x = i % width, y = i / width, up = y / height, near = std::hypot(x - ball.x, y - ball.y) / (0.1 * height);
    Color color{float(0.9 - 0.7 * up), float(0.4 - 0.25 * up), float(0.35 + 0.2 * up)};
    if (near < 1) color = {1, 0.85f, float(0.2 + 0.5 * near)};
    // The bar covers the rows below 0.06 of the height, ten of 162. At a share of 0.5 it is white
    // up to x = 144.
    if (up < 0.06) color = x < share * width ? Color{1, 1, 1} : Color{0.1f, 0.1f, 0.2f};
    pixels[size_t(i)] = color;
  }
}

// Writes the same film in two formats and shows it in six players, each with its own start. The
// textures are handed to the pictures after the run, once the players have had time to make them.
void video(Headless& game) {
  auto write = [](std::string_view name) {
    // 48 pictures at 24 a second make a film of 2 s. The last one is painted with a share of 47 /
    // 48, so the bar doesn't quite fill.
    constexpr int width = 288, pictures = 48;
    auto path = Paths::cache() / name;
    writeVideo(path,
               {.width = width, .height = 162, .rate = 24, .pictures = pictures, .paint = [](int number, auto pixels) {
                  paintEvening(double(number) / pictures, width, pixels);
                }});
    return path;
  };
  auto webm = write("film.webm"), mp4 = write("film.mp4");
  auto shown = page(game, "video");
  struct Shown {
    std::string_view name, caption;
    std::filesystem::path file;
    bool plays;
    double from;
  } all[] = {
      {"a", "WebM after 0.8 s",              webm, true,  0  },
      {"b", "MP4 after 0.8 s",               mp4,  true,  0  },
      {"c", "in a loop, from 1.7 s",         webm, true,  1.7},
      {"d", "not played yet",                mp4,  false, 0  },
      {"e", "paused at 1.5 s",               mp4,  false, 1.5},
      {"f", "played to its end, from 1.7 s", webm, true,  1.7},
  };
  // After the 0.8 s below, a film that starts at 1.7 s would be at 2.5 s, beyond its length of 2
  // s. A loop is then 0.5 s into its next round, while the other has stopped at its end.
  for (auto& each : all) {
    auto film = shown->find(fmt::format("films/{}", each.name));
    film->find("caption")->get<Label>()->text = each.caption;
    auto player = film->find("picture")->get<VideoPlayer>();
    player->open(each.file, each.plays);
    player->seek(each.from);
  }
  game.step();
  game.run(0.8);
  for (auto& each : all) {
    auto picture = shown->find(fmt::format("films/{}/picture", each.name));
    picture->get<RawImage>()->texture = picture->get<VideoPlayer>()->texture;
  }
  game.stop("video");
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
  camera->background = Color32{27, 32, 51, 255};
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
       {{"_1stTex", Resources::load<Texture>("dev/card")},
        {"_2ndTex", Resources::load<Texture>("dev/frame")},
        {"_DissolvePow", 0.5f}}                                                           },
  };
  // Four in a row, 270 apart. For i = 5 the place is (1 * 270 - 405, -130), which is (-135, -130).
  for (size_t i = 0; i < std::size(all); ++i) {
    Vec2 at{double(i % 4) * 270 - 405, i < 4 ? 170.0 : -130.0};
    auto object = Object::create(all[i].shader, root);
    object->setLocalPosition(at);
    object->setLocalScale({220, 180, 1});
    // Index 6 is Lit/Texture, turned further so that the light meets it at a slant; index 3 below
    // is the font shader, which gets the note. Both depend on the order of the table, so a row put
    // in before them needs new numbers here.
    object->setLocalRotation(Quat::degrees({0, i == 6 ? 40.0 : 0, 10}));
    auto material = Material::create(all[i].shader);
    material->mainTexture = Resources::load<Texture>(i == 3 ? "dev/note" : "dev/card");
    material->color = {1, 1, 1, 0.7f};
    // The shaders with "Clip" in their names get a scale of their own, so that the clipping shows
    // within the quad.
    if (all[i].shader.find("Clip") != all[i].shader.npos) material->textureScale = {2.3, 2.3};
    material->values = all[i].values;
    auto renderer = object->add<MeshRenderer>();
    renderer->mesh = Mesh::quad();
    renderer->materials = {material};
    // The quad reaches about 90 below its centre, so a caption 140 below stays clear of it.
    note(all[i].shader, at - Vec2{0, 140});
  }
  game.step();
  game.stop("meshes");
}

// --- What stands in depth, a picture that a second camera takes of it, and sprites without a canvas.
void space(Headless& game) {
  // Five cards stand from x = -320 to 320, each 40 further back and turned 25 degrees more than
  // the one before, from -50 to 50. The notes in front grow from an opacity of 0.2 to 1.
  auto root = Object::create("space", {}, true);
  auto camera = Object::create("camera", root)->add<Camera>();
  camera->orthographic = false;
  camera->nearPlane = 1;
  camera->farPlane = 3000;
  camera->background = Color32{27, 32, 51, 255};
  camera->object()->setLocalPosition({0, 0, -700});
  Object::create("light", root)->add<Light>()->object()->setRotation(Quat::degrees({30, -40, 0}));
  for (int i = 0; i < 5; ++i) {
    auto card = Object::create("card", root);
    card->setLocalPosition({i * 160 - 320.0, 60, i * 40.0});
    card->setLocalScale({170, 240, 1});
    card->setLocalRotation(Quat::degrees({0, i * 25 - 50.0, 0}));
    auto material = Material::create("Lit/Texture");
    material->mainTexture = Resources::load<Texture>("dev/card");
    auto renderer = card->add<MeshRenderer>();
    renderer->mesh = Mesh::quad();
    renderer->materials = {material};

    auto note = Object::create("note", root);
    note->setLocalPosition({i * 110 - 330.0, -180, 0});
    note->setLocalScale({100, 100, 1});
    auto sprite = note->add<SpriteRenderer>();
    sprite->sprite = Resources::load<Sprite>("dev/note");
    sprite->color.a = float(i + 1) / 5;
  }
  // The same camera first draws once into a texture, with another background so that the two
  // pictures can be told apart. This comes before the object that shows the texture exists, so the
  // picture can't contain itself.
  camera->target = Texture::target(480, 270);
  auto background = std::exchange(camera->background, Color32{46, 57, 87, 255});
  camera->draw();
  camera->background = background;
  // The exchange hands the texture to the image and frees the camera from it. With the target
  // still set, the next step would draw into the texture instead of onto the screen.
  add("picture of it", {390, -200}, {288, 162}, root)->add<RawImage>()->texture =
      std::exchange(camera->target, nullptr);
  game.step();
  game.stop("space");
}

Tour tour{"engine", [](Headless& game) {
            for (auto show : {pictures, texts, controls, lists, moving, video, meshes, space}) {
              show(game);
              // Loops over a copy, because destroyNow takes roots out of the list that is being
              // read. Each show thus starts with nothing left of the one before.
              for (auto& root : std::vector(Core::roots())) root->destroyNow();
            }
          }};

}  // namespace

}  // namespace engine
