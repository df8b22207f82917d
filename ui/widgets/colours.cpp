/*
 * Passes colours on to graphics and named properties, fits sprites into rectangles and merges
 * blocks of pixels. ColorAnimation copies its graphic's colour to the followers when it is
 * enabled, when a colour is set, and late in a frame if the colour differs from the one passed on
 * last. ChangeColorComponent looks up its targets by key, and SpriteResizer measures anew each
 * time it is enabled. The ImageMerger functions share one row-by-row merge and differ only in how
 * two pixels are mixed.
 */
#include "ui/widgets/colours.h"

#include "foundation/log.h"
#include "ui/placement.h"
#include "ui/ui_extension.h"

// --- ColorAnimation

COMPONENT(ColorAnimation)

Color ColorAnimation::Color() const { return graphic ? graphic->color : engine::Color(0, 0, 0); }

void ColorAnimation::SetColor(engine::Color color) {
  SetColor(graphic, color);
  // The followers get the colour at once, even when isAutoUpdate is off.
  UpdateColor();
}
void ColorAnimation::SetColor(Ref<engine::Graphic> to, engine::Color color) const {
  if (!to) return;
  if (alphaOnly)
    to->color.a = color.a;
  else
    to->color = color;
}

void ColorAnimation::UpdateColor() {
  if (!graphic) return;
  // Remembered so that eachFrameLate can skip frames in which nothing has changed.
  prevColor_ = graphic->color;
  UpdateColorFollowers(colorFollowers, prevColor_);
}
void ColorAnimation::UpdateColorFollowers(const std::vector<Ref<engine::Graphic>>& followers,
                                          engine::Color color) const {
  for (auto& follower : followers) SetColor(follower, color);
}

void ColorAnimation::whenEnabled() {
  Super::whenEnabled();
  UpdateColor();
}
void ColorAnimation::eachFrameLate() {
  Super::eachFrameLate();
  if (!isAutoUpdate || (graphic && graphic->color == prevColor_)) return;
  // While the clip plays, changes are passed on. The first changed frame after it stops is skipped
  // once; if the colour still differs in the next frame, the followers get it then.
  if (dependAnimation) {
    if (dependAnimation->isPlaying())
      isDependAnimLastFrame_ = true;
    else if (std::exchange(isDependAnimLastFrame_, false))
      return;  // the pose in which the clip has left it
  }
  UpdateColor();
}

// --- ChangeColorComponent

COMPONENT(ChangeColorComponent)

// Writes a colour property by its name; false when there is none of that name.
static bool setProperty(Component& component, std::string_view name, Color32 color) {
  Place place = placeOf(component, name);
  if (!place) return false;
  // Plain colour fields are written directly. Anything else goes through its setter, and only if
  // its getter yields a Color.
  if (place.kind == &kindOf<Color>())
    *static_cast<Color*>(place.at) = color;
  else if (place.kind == &kindOf<Color32>())
    *static_cast<Color32*>(place.at) = color;
  else if (place.kind->set && place.kind->get && std::holds_alternative<Color>(place.kind->get(place.at)))
    place.kind->set(place.at, Color(color));  // a property that does more than keep its value
  // Also true for a property of another type, which stays as it was: false means only that the
  // name wasn't found.
  return true;
}

void ChangeColorComponent::SetColor(std::string_view key, Color32 color) {
  auto warn = [&](std::string_view what, size_t index) {
    DebugX::LogWarning(fmt::format("{} is null : {}, index : {}", what, object()->name, index));
  };
  // Several entries may share a key, so the search goes on after a match, and a warning doesn't
  // keep the later ones from their colour.
  for (size_t i = 0; i < items.size(); ++i) {
    auto& item = items[i];
    if (item.key != key) continue;
    if (item.type_ == Graphic) {
      if (item.graphic)
        item.graphic->color = color;
      else
        warn("Graphic", i);
    } else if (item.script && !setProperty(*item.script, item.propertyName, color)) {
      warn("Script", i);
    }
  }
  for (size_t i = 0; i < widgetItems.size(); ++i) {
    if (widgetItems[i].key != key) continue;
    if (!widgetItems[i].widget || !setProperty(*widgetItems[i].widget, "color", color)) warn("Widget", i);
  }
}

// --- SpriteResizer

COMPONENT(SpriteResizer)

void SpriteResizer::whenEnabled() {
  Super::whenEnabled();
  UpdateResize();
  UpdateCollider();
}

void SpriteResizer::UpdateResize() {
  if (!cachedTransform || !rectTransform || !spriteRenderer || !spriteRenderer->sprite) return;
  Rect picture = spriteRenderer->sprite->rect;
  Vec2 room = UIExtension::GetSize(rectTransform);
  // Each axis is stretched on its own: a picture of 100 x 100 in a room of 300 x 200 gets 3 and 2
  // when scalePerUnit is 1.
  Vec2 scale{room.x / picture.width * scalePerUnit, room.y / picture.height * scalePerUnit};
  // Expand multiplies both axes by further factors that depend on the room alone, not on the
  // picture.
  if (type_ == Expand) {
    Vec2 more = EngineExtension::CalcExpandAspectScale(room);
    scale = {scale.x * more.x, scale.y * more.y};
  }
  cachedTransform->setLocalScale({scale.x, scale.y, cachedTransform->localScale().z});
}

void SpriteResizer::UpdateCollider() {
  if (!optionalCollider || !spriteRenderer || !spriteRenderer->sprite) return;
  auto& sprite = *spriteRenderer->sprite;
  // Pixels become units: 200 pixels at 100 per unit give 2. The depth of the box stays.
  optionalCollider->boxSize = {sprite.rect.width / sprite.pixelsPerUnit, sprite.rect.height / sprite.pixelsPerUnit,
                               optionalCollider->boxSize.z};
}

// --- ImageMerger

namespace {

// The pixels are a flat list without a height, so the rows are checked by count: 12 pixels in rows
// of 4 make 3 rows, and a block with y 2 and h 2 would need 16. It counts on w and h being
// positive, which merge checks first.
bool contains(const ImageMerger::Pixels& pixels, int width, int x, int y, int w, int h) {
  return width > 0 && x >= 0 && y >= 0 && x + w <= width && size_t(y + h) * size_t(width) <= pixels.size();
}

template <class Mix>
ImageMerger::Pixels& merge(ImageMerger::Pixels& to, int toWidth, int x, int y, int w, int h,
                           const ImageMerger::Pixels& from, int fromX, int fromY, int fromWidth, Mix mix) {
  if (w <= 0 || h <= 0) return to;
  // Both blocks are checked before the first write, so one that doesn't fit leaves the target
  // untouched.
  if (!contains(to, toWidth, x, y, w, h) || !contains(from, fromWidth, fromX, fromY, w, h)) {
    DebugX::LogError(
        fmt::format("a block of {} x {} at {},{} doesn't fit into {} pixels in rows of {}, or at {},{} "
                    "into {} in rows of {}",
                    w, h, x, y, to.size(), toWidth, fromX, fromY, from.size(), fromWidth));
    return to;
  }
  for (int row = 0; row < h; ++row) {
    // The start of the row in the flat list: fromY 1, row 1, rows of 10 and fromX 3 give 23.
    auto source = from.begin() + (fromY + row) * fromWidth + fromX;
    auto target = to.begin() + (y + row) * toWidth + x;
    // mix gets the source pixel first and the target pixel second; its result replaces the latter.
    std::transform(source, source + w, target, target, mix);
  }
  return to;
}

// The fraction is cut off: 200 at alpha 128 over 100 comes to about 150.2 and is stored as 150.
// The result is opaque, and the alpha of the pixel below plays no part.
Color32 blended(Color32 source, Color32 below) {
  double a = source.a / 255.0;
  auto channel = [a](uint8_t s, uint8_t d) { return uint8_t(a * s + (1 - a) * d); };
  return {channel(source.r, below.r), channel(source.g, below.g), channel(source.b, below.b), 255};
}

}  // namespace

ImageMerger::Pixels& ImageMerger::SetPixels32_src32(Pixels& colors, int colorsWidth, int x, int y, int w, int h,
                                                    const Pixels& colors_src, int src_x, int src_y, int src_w) {
  return merge(colors, colorsWidth, x, y, w, h, colors_src, src_x, src_y, src_w,
               [](Color32 source, Color32) { return source; });
}
// The source pixels have four channels here too, so their alpha is copied along with the colour.
ImageMerger::Pixels& ImageMerger::SetPixels32_src24(Pixels& colors, int colorsWidth, int x, int y, int w, int h,
                                                    const Pixels& colors_src, int src_x, int src_y, int src_w) {
  return SetPixels32_src32(colors, colorsWidth, x, y, w, h, colors_src, src_x, src_y, src_w);
}
ImageMerger::Pixels& ImageMerger::SetPixels32_AlphaBlending_src32_NoDestAlpha(Pixels& colors, int colorsWidth, int x,
                                                                              int y, int w, int h,
                                                                              const Pixels& colors_src, int src_x,
                                                                              int src_y, int src_w) {
  return merge(colors, colorsWidth, x, y, w, h, colors_src, src_x, src_y, src_w, blended);
}
