/*
 * Reads atlas files and finds sprites and their texture coordinates in them. ReadAtlas takes the
 * rows in order: the first makes the atlas through MakeAtlas, each later one is filled by
 * SetValues, checked by WhatIsWrong and appended. Faults in a row are thrown as exceptions; a file
 * that isn't there gives null.
 */
#include "widgets/kit/ui_atlas.h"

#include "engine/written.h"
#include "foundation/log.h"
#include "widgets/kit/widget_math.h"

const Shared<Texture>& UIAtlas::MainTexture() const {
  // The result is a reference, so the null needs a place that outlives the call.
  static const Shared<Texture> none;
  return spriteMaterial ? spriteMaterial->mainTexture : none;
}

void UIAtlas::Expect(const Shared<UIAtlas>& atlas, const Object& object) {
  if (!atlas)
    DebugX::LogError("{0} has no atlas", object.path());
  else if (!atlas->spriteMaterial)
    DebugX::LogError("{0}: there is no atlas {1}", object.path(), atlas->name);
}

int32_t UIAtlas::IndexOf(Name name) const {
  if (name.IsEmpty()) return -1;
  auto found = std::find_if(spriteList.begin(), spriteList.end(), [&](auto& sprite) { return sprite.name == name; });
  return found == spriteList.end() ? -1 : int32_t(found - spriteList.begin());
}

AtlasSprite UIAtlas::SpriteAt(int32_t index) const {
  if (index < 0 || index >= int32_t(spriteList.size())) return nullptr;
  // Shares ownership of the atlas while pointing at the sprite. This needs an atlas held by a
  // shared_ptr, or shared_from_this throws.
  return {shared_from_this(), &spriteList[size_t(index)]};
}

Rect UIAtlas::ToTexCoords(const Rect& inAtlas) const {
  auto& texture = MainTexture();
  // Coordinates of the other kind, or pixels without a texture to measure them by, are returned
  // unchanged.
  return coordinates == Pixels && texture ? ::ToTexCoords(inAtlas, texture->width, texture->height) : inAtlas;
}

// --- Its file.

namespace {

template <class T>
void SetValues(T& group, std::span<const std::string_view> words) {
  for (auto word : words) {
    // A word without = gets its full length here, which the test below turns into an error.
    auto sign = std::min(written::find(word, '='), word.size());
    auto place = engine::placeOf(T::type(), &group, word.substr(0, sign));
    if (!place || !place.kind->parse || sign == word.size())
      throw std::invalid_argument(fmt::format("what is {}?", word));
    place.kind->parse(place.at, written::plain(word.substr(sign + 1)));
  }
}

struct Heading {
  std::string texture, shader = "Unlit/Transparent Colored";
  UIAtlas::Coordinates coordinates = UIAtlas::Pixels;
  double pixelSize = 1;
  GROUP_FIELDS(Heading, texture, shader, coordinates, pixelSize)
};

Shared<UIAtlas> MakeAtlas(std::span<const std::string_view> words) {
  if (words[0] != "atlas") throw std::invalid_argument("the first line begins with: atlas");
  Heading heading;
  SetValues(heading, words.subspan(1));
  auto atlas = std::make_shared<UIAtlas>();
  atlas->coordinates = heading.coordinates;
  atlas->pixelSize = heading.pixelSize;
  atlas->spriteMaterial = Material::create(heading.shader);
  // Tested before the texture is assigned, since that goes through the material.
  if (!atlas->spriteMaterial) throw std::invalid_argument(fmt::format("there is no shader \"{}\"", heading.shader));
  atlas->spriteMaterial->mainTexture = Resources::find<Texture>(heading.texture);
  // WhatIsWrong relies on this: it reads the texture's size without a test for null.
  if (!atlas->MainTexture()) throw std::invalid_argument(fmt::format("there is no texture \"{}\"", heading.texture));
  return atlas;
}

const char* WhatIsWrong(const UIAtlas& atlas, const UIAtlas::Sprite& sprite) {
  bool inPixels = atlas.coordinates == UIAtlas::Pixels;
  double width = inPixels ? atlas.MainTexture()->width : 1, height = inPixels ? atlas.MainTexture()->height : 1;
  auto& r = sprite.outer;
  // The sprite must not be in the list yet, or it would find itself.
  if (atlas.IndexOf(sprite.name) >= 0) return "is there twice";
  if (r.width < 0 || r.height < 0) return "has a negative size";
  // In a texture 128 wide, x 96 with width 48 ends at 144 and is refused; x 80 ends at 128 and
  // fits.
  if (r.xMin() < 0 || r.yMin() < 0 || r.xMax() > width || r.yMax() > height) return "lies outside the texture";
  return nullptr;
}

Shared<Asset> ReadAtlas(std::string_view name) {
  auto file = fmt::format("atlases/{}.atlas", name);
  auto text = Resources::text(file);
  if (!text) return nullptr;
  Shared<UIAtlas> atlas;
  written::eachRow(file, *text, [&](const std::vector<std::string_view>& words) {
    if (!atlas) {
      atlas = MakeAtlas(words);
      atlas->spriteMaterial->name = name;
      return;
    }
    UIAtlas::Sprite sprite;
    sprite.name = written::plain(words[0]);
    SetValues(sprite, std::span(words).subspan(1));
    if (auto fault = WhatIsWrong(*atlas, sprite))
      throw std::invalid_argument(fmt::format("the sprite {} {}", sprite.name.Text(), fault));
    atlas->spriteList.push_back(sprite);
  });
  if (!atlas) throw std::runtime_error(file + " is empty");
  return atlas;
}

// Without sprites nothing of it shows; who uses it in a layout says so.
Resources::Kind<UIAtlas> atlases{ReadAtlas,
                                 [](std::string_view) -> Shared<Asset> { return std::make_shared<UIAtlas>(); }};

}  // namespace
