/*
 * Fits the current picture of a video player onto a quad late in each frame, and turns whole
 * textures into sprites of a given height.
 */
#include "ar/film_surface.h"

COMPONENT(FilmSurface)

void FilmSurface::eachFrameLate() {
  Super::eachFrameLate();
  auto& picture = film->texture;
  surface->setEnabled(picture != nullptr);
  if (!picture) return;
  if (surface->materials.empty()) {
    surface->mesh = Mesh::quad();
    surface->materials = {Material::create("Unlit/Transparent Colored")};
  }
  surface->materials.front()->mainTexture = picture;
  // The smaller ratio lets both sides fit and keeps the shape: 1920 x 1080 in a room of 1 x 1
  // gives 1/1920, so a scale of 1 x 0.5625.
  double unit = std::min(room.x / picture->width, room.y / picture->height);
  surface->object()->setLocalScale({picture->width * unit, picture->height * unit, 1});
}

Shared<Sprite> SpriteOf(const Shared<Texture>& picture, double height) {
  if (!picture) return nullptr;
  auto sprite = std::make_shared<Sprite>();
  sprite->texture = picture;
  sprite->rect = {0, 0, double(picture->width), double(picture->height)};
  // A picture 1024 pixels high that should be 2 units high gets 512 pixels per unit; the width
  // follows from that.
  sprite->pixelsPerUnit = picture->height / height;
  return sprite;
}
