#pragma once
#include "engine/engine.h"

// Shows a film on a flat thing in space: as large as it fits into its room there.
class FilmSurface : public Component {
 public:
  Ref<VideoPlayer> film;
  Ref<MeshRenderer> surface;
  Vec2 room{1, 1};

  void eachFrameLate() override;
  FIELDS(FilmSurface, Component, film, surface, room)
};

// A whole picture as a sprite, so many units high.
Shared<Sprite> SpriteOf(const Shared<Texture>&, double height);
