#pragma once
#include "widgets/kit/name.h"

// Named pictures that lie in one texture and share one material, so that all who show them are drawn at once.
// resources/atlases/NAME.atlas:
//
//   atlas     texture=widgets/play shader="Unlit/Transparent Colored" pixelSize=1
//   noteRed   outer=0,0,96,40
//   longLine  outer=0,48,64,16 paddingTop=0.1
//
// `outer`: left and upper edge, width and height in pixels, counted from the picture's upper left corner.
struct UIAtlas : Asset, std::enable_shared_from_this<UIAtlas> {
  enum Coordinates : int { Pixels, TexCoords };  // the latter count from the lower left corner

  struct Sprite {
    Name name;
    Rect outer;
    // Transparent room that was cut off around it, in shares of its size.
    double paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;
    GROUP_FIELDS(Sprite, outer, paddingLeft, paddingRight, paddingTop, paddingBottom)
  };

  std::deque<Sprite> spriteList;  // a sprite added at the end moves no other
  Shared<Material> spriteMaterial;
  Coordinates coordinates = Pixels;
  double pixelSize = 1;  // widget units that a pixel takes

  // Logs an error when the object, which needs an atlas, has none, or one without a file.
  static void Expect(const Shared<UIAtlas>&, const Object&);

  const Shared<Texture>& MainTexture() const;  // null without a material
  int32_t IndexOf(Name) const;                 // -1: unknown, or no name
  // Null when there is none. What they give keeps the atlas.
  Shared<const Sprite> SpriteAt(int32_t index) const;
  Shared<const Sprite> GetSprite(Name name) const { return SpriteAt(IndexOf(name)); }
  Rect ToTexCoords(const Rect& inAtlas) const;  // the part of the texture that a rectangle such as `outer` means
};
using AtlasSprite = Shared<const UIAtlas::Sprite>;
