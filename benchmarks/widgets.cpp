/*
 * Measures what the widgets cost in a frame: a stored scene with more and more notes, many sprites
 * of which a few change, and a long list that scrolls. Each scenario builds its scene and passes
 * PrintFrames a change to make before each step. PrintFrames reports the time, the allocations,
 * and what the last frame drew.
 */
#include "benchmarks/measure.h"
#include "engine/drive.h"
#include "tests/support/allocations.h"
#include "widgets/controls/ui_draggable_circular_panel.h"
#include "widgets/ui_root.h"
#include "widgets/ui_sprite.h"

namespace {

// Frames without a picture: what the widgets themselves cost.
template <class Change>
void PrintFrames(std::string_view what, Headless& game, Change change) {
  auto frame = [&] {
    change();
    game.step();
  };
  // Sixty frames go by unmeasured, so that what is set up once doesn't count as the cost of a
  // frame.
  for (int i = 0; i < 60; ++i) frame();
  int64_t before = allocations(), frames = 0;
  double seconds = Measure([&] {
    frame();
    // The frames are counted here because the number of runs is up to Measure; the allocations are
    // divided by it.
    ++frames;
  });
  double allocated = double(allocations() - before) / double(frames);
  // Taken from the draws of the last frame only, not summed over the measurement.
  int vertices = 0;
  for (auto& draw : game.draws()) vertices += draw.vertices;
  fmt::print("{:<36} {:.3f} ms a frame, {:>5} vertices in {} draw calls, {:.1f} allocations\n", what, 1e3 * seconds,
             vertices, game.draws().size(), allocated);
}

void Notes() {
  for (int notes : {50, 200, 1000}) {
    Headless game;
    Scenes::loadNow("dev/widgets");
    // The number is set by the field's name, on whichever components of the scene have a field
    // called notesInView.
    for (auto& component : Object::findRoot("dev/widgets")->components())
      if (auto place = placeOf(*component, "notesInView")) place.kind->setNumber(place.at, notes);
    PrintFrames(fmt::format("{} notes", notes), game, [] {});
  }
}

Ref<Object> Root() {
  Object::create("view")->add<Camera>()->size = 1;
  auto root = Object::create("root")->add<UIRoot>();
  root->object()->add<UIPanel>();
  return root->object();
}

Ref<UISprite> AddSprite(Ref<Object> parent, Vec2 place, Vec2 size) {
  auto object = Object::create("sprite", parent);
  object->setLocalPosition(place);
  // The size is given as a scale, so {18, 6} stretches the object itself.
  object->setLocalScale({size.x, size.y, 1});
  auto sprite = object->add<UISprite>();
  sprite->SetAtlas(Resources::load<UIAtlas>("widgets/notes"));
  sprite->SetSpriteName("noteTap");
  return sprite;
}

void Sprites() {
  Headless game;
  auto root = Root();
  std::vector<Ref<UISprite>> sprites;
  for (int i = 0; i < 2000; ++i)
    sprites.push_back(AddSprite(root, {i % 50 * 20 - 500.0, i / 50 * 15 - 300.0}, {18, 6}));
  // Twenty of 2,000 sprites change in a frame, and next goes on where the last frame stopped.
  // After 100 frames each has had its turn and the round starts again.
  size_t next = 0;
  PrintFrames("2,000 sprites, 1 % changes", game, [&] {
    for (int i = 0; i < 20; ++i, next = (next + 1) % sprites.size())
      sprites[next]->color.a = sprites[next]->color.a > 0.5f ? 0.4f : 1;
  });
}

void List() {
  Headless game;
  auto object = Object::create("list", Root()), base = Object::create("base", object);
  // A view of 1000 shows ten items of 100; twelve objects leave two to spare for all 10,000 items.
  for (int i = 0; i < 12; ++i) AddSprite(Object::create(std::to_string(i), base), {}, {90, 40});
  auto list = object->add<UIDraggableCircularPanel>();
  list->BasePositionTransfrom = base;
  list->ItemSize = 100;
  list->ViewSize = 1000;
  list->SetItemCount(10'000);
  double speed = 37;  // units a frame
  PrintFrames("a list of 10,000 items that scrolls", game, [&] {
    // Returns to the start before a step would pass the end, so that each measured frame really
    // scrolls.
    if (list->CurrentScrollPosition() + speed > list->MaximumScrollBounds()) list->SetScroll(0, false);
    list->SetScroll(list->CurrentScrollPosition() + speed, false);
  });
}

Bench bench{"widgets", [] {
              Notes();
              Sprites();
              List();
            }};

}  // namespace
