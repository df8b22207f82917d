// The play-like sample on three screens: a finger on the lanes, notes in other colours, a pause. Then every widget.
#include "engine/drive.h"
#include "engine/engine.h"

namespace {

constexpr std::string_view scene = "dev/widgets";

// Turns the widget's position into screen pixels through the camera of the scene's view. The
// result holds only for the present screen size and position, so it is asked for again before
// every touch.
Vec2 PlaceOf(std::string_view widget) {
  auto root = Object::findRoot(scene);
  auto object = root->find(widget);
  if (!object) throw std::runtime_error(fmt::format("there is no {}", widget));
  return root->find("view")->get<Camera>()->toScreen(object->position());
}

// Presses and lifts the same finger, number 0, with time between for the press to be seen and time
// after it for the answer.
void Tap(Headless& game, std::string_view widget) {
  Vec2 place = PlaceOf(widget);
  game.touch(0, TouchPhase::Began, place);
  game.run(0.1);
  game.touch(0, TouchPhase::Ended, place);
  game.run(0.3);
}

void WalkPlay(Headless& game) {
  constexpr std::pair<int, int> screens[] = {
      {1136, 640 },
      {2340, 1080},
      {2048, 1536}
  };
  for (auto [width, height] : screens) {
    game.setScreen(width, height);
    Scenes::loadNow(scene);
    game.run(3);
    // A tenth of the screen's width to the right of the bar: 113.6 pixels on the first screen, 234
    // on the second.
    auto finger = PlaceOf("root/display/targetBar") + Vec2{width * 0.1, 0};
    game.touch(0, TouchPhase::Began, finger);
    game.run(0.1);
    // Taken while the finger is still down, so that the pressed lane is in the picture.
    game.stop(fmt::format("play_{}x{}", width, height));
    game.touch(0, TouchPhase::Ended, finger);
    game.run(0.1);

    Tap(game, "root/display/skin");
    Tap(game, "root/display/pause");
    // A paused clock doesn't move at all, so the exact comparison after half a second is enough.
    double stopped = Time::now();
    game.run(0.5);
    if (Time::now() != stopped) throw std::runtime_error("the play goes on in its pause");
    game.stop(fmt::format("pause_{}x{}", width, height));
  }
}

void WalkGallery(Headless& game) {
  // The places below are pixels of this screen size and have to move with the gallery's layout.
  game.setScreen(1136, 640);
  Scenes::loadNow("dev/widget_gallery");
  game.run(1.5);
  game.stop("gallery");
  // A drag that ends where it began: a short press.
  auto tap = [&](Vec2 place) {
    game.drag(place, place, 0.05);
    game.run(0.1);
  };
  tap({363, 540});   // the button that disables the other one
  tap({773, 560});   // the third check box
  tap({1025, 560});  // the switch
  game.drag({388, 260}, {600, 260});
  game.drag({900, 130}, {500, 130});
  game.run(1);
  game.stop("gallery-used");
}

Tour tour{"widgets", [](Headless& game) {
            WalkPlay(game);
            WalkGallery(game);
          }};

}  // namespace
