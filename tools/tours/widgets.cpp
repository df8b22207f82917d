// The play-like sample, with a finger on it, and every widget.
#include "engine/drive.h"
#include "engine/engine.h"

namespace {

Tour tour{"widgets", [](Headless& game) {
            Scenes::loadNow("dev/widgets");
            game.touch(0, TouchPhase::Began, {700, 110});
            game.run(5);
            game.stop("play");
            game.touch(0, TouchPhase::Ended, {700, 110});

            Scenes::loadNow("dev/widget_gallery");
            game.run(1.5);
            game.stop("gallery");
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
          }};

}  // namespace
