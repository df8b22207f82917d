// The play-like sample, with a finger on it.
#include "engine/drive.h"
#include "engine/engine.h"

namespace {

Tour tour{"widgets", [](Headless& game) {
            Scenes::loadNow("dev/widgets");
            game.touch(0, TouchPhase::Began, {700, 110});
            game.run(5);
            game.stop("play");
          }};

}  // namespace
