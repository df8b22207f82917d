/*
 * Sets colours, sizes, positions and pictures of interface elements. The size functions end in
 * SetSize, which moves the edges around the pivot. The position functions convert a named edge or
 * corner into a pivot position through PlaceOf and end in SetPositionOfPivot, which writes the
 * local position. Pictures go through TrySetSprite, which picks the way that suits the graphic,
 * with texture rectangles that GetUVRect has computed.
 */
#include "ui/ui_extension.h"

namespace UIExtension {

// --- Colours.

void SetRed(Ref<Graphic> graphic, float r) { graphic->color.r = r; }
void SetGreen(Ref<Graphic> graphic, float g) { graphic->color.g = g; }
void SetBlue(Ref<Graphic> graphic, float b) { graphic->color.b = b; }
void SetAlpha(Ref<Graphic> graphic, float a) { graphic->color.a = a; }
void SetRedGreen(Ref<Graphic> graphic, float r, float g) { graphic->color.r = r, graphic->color.g = g; }
void SetRedBlue(Ref<Graphic> graphic, float r, float b) { graphic->color.r = r, graphic->color.b = b; }
void SetRedAlpha(Ref<Graphic> graphic, float r, float a) { graphic->color.r = r, graphic->color.a = a; }
void SetRGA(Ref<Graphic> graphic, float r, float g, float a) { graphic->color = {r, g, graphic->color.b, a}; }
// Makes the colour opaque, unlike the setters above, which keep the channels they don't name.
void SetRGB(Ref<Graphic> graphic, float r, float g, float b) { graphic->color = {r, g, b, 1}; }
void SetRGBA(Ref<Graphic> graphic, float r, float g, float b, float a) { graphic->color = {r, g, b, a}; }

// --- Anchors and sizes.

void SetDefaultScale(Element element) { element->setLocalScale({1, 1, 1}); }
void SetAnchors(Element element, Vec2 point) {
  // Minimum and maximum coincide, which leaves no span between the anchors.
  element->setAnchorMin(point);
  element->setAnchorMax(point);
}
void SetPivotAndAnchors(Element element, Vec2 point) {
  element->setPivot(point);
  SetAnchors(element, point);
}

Vec2 GetSize(Element element) {
  // No element counts as zero size, so the width and height getters accept none as well.
  auto rect = element ? element->rect() : Rect();
  return {rect.width, rect.height};
}
double GetWidth(Element element) { return GetSize(element).x; }
double GetHeight(Element element) { return GetSize(element).y; }

void SetSize(Element element, Vec2 size) {
  if (!element) return;
  // The growth is shared out by the pivot, which therefore stays in place. From a width of 100 to
  // 140 with a pivot at 0.25, the left edge moves 10 outwards and the right edge 30.
  auto more = size - GetSize(element), pivot = element->pivot();
  element->setOffsetMin(element->offsetMin() - Vec2{more.x * pivot.x, more.y * pivot.y});
  element->setOffsetMax(element->offsetMax() + Vec2{more.x * (1 - pivot.x), more.y * (1 - pivot.y)});
}
void SetSize(Element element, double width, double height) { SetSize(element, {width, height}); }
// The other axis is passed with its present size, so its offsets don't change.
void SetWidth(Element element, double width) { SetSize(element, {width, GetHeight(element)}); }
void SetHeight(Element element, double height) { SetSize(element, {GetWidth(element), height}); }

void MakePixelPerfect(Ref<Graphic> graphic) {
  auto size = GetSize(graphic);
  SetSize(graphic, {std::round(size.x), std::round(size.y)});
}

// --- Places.

namespace {

// The local position at which the part of the element's rectangle that `part` names (0, 0: its lower left corner) lies
// at the point.
Vec2 PlaceOf(Element element, Vec2 part, Vec2 point) {
  auto size = GetSize(element), pivot = element->pivot();
  // An element of 200 x 100 with a centred pivot, whose upper left corner (0, 1) should lie at
  // (10, 20), gets x = 10 + 0.5 * 200 = 110 and y = 20 - 0.5 * 100 = -30. The local scale isn't
  // taken into account.
  return {point.x + (pivot.x - part.x) * size.x, point.y + (pivot.y - part.y) * size.y};
}
void PutPart(Element element, Vec2 part, Vec2 point) {
  // The test has to come before PlaceOf, which reads the pivot without one.
  if (element) SetPositionOfPivot(element, PlaceOf(element, part, point));
}
void PutAcross(Element element, double part, double x) {
  // The zeros only fill the unused axis; the element keeps its own y.
  if (element) SetPositionOfPivot(element, {PlaceOf(element, {part, 0}, {x, 0}).x, element->localPosition().y});
}
void PutUpright(Element element, double part, double y) {
  if (element) SetPositionOfPivot(element, {element->localPosition().x, PlaceOf(element, {0, part}, {0, y}).y});
}

}  // namespace

void SetPositionOfPivot(Element element, Vec2 point) {
  // Only x and y are replaced; the depth is carried over.
  if (element) element->setLocalPosition({point.x, point.y, element->localPosition().z});
}
void SetLeftBottomPosition(Element element, Vec2 point) { PutPart(element, {0, 0}, point); }
void SetLeftTopPosition(Element element, Vec2 point) { PutPart(element, {0, 1}, point); }
void SetRightBottomPosition(Element element, Vec2 point) { PutPart(element, {1, 0}, point); }
void SetRightTopPosition(Element element, Vec2 point) { PutPart(element, {1, 1}, point); }
// The overloads with a point use the middle of the edge and set both axes; those with one number
// leave the other axis alone.
void SetLeftPosition(Element element, Vec2 point) { PutPart(element, {0, 0.5}, point); }
void SetRightPosition(Element element, Vec2 point) { PutPart(element, {1, 0.5}, point); }
void SetTopPosition(Element element, Vec2 point) { PutPart(element, {0.5, 1}, point); }
void SetBottomPosition(Element element, Vec2 point) { PutPart(element, {0.5, 0}, point); }
void SetLeftPosition(Element element, double x) { PutAcross(element, 0, x); }
void SetRightPosition(Element element, double x) { PutAcross(element, 1, x); }
void SetTopPosition(Element element, double y) { PutUpright(element, 1, y); }
void SetBottomPosition(Element element, double y) { PutUpright(element, 0, y); }

// Centres two scaled elements and the gap between them around 0, and returns where the left one
// ends and the right one begins. Widths of 100 and 60 with a padding of 20 make 180, so posA is
// 100 - 90 = 10 and the second value 30; the whole runs from -90 to 90. Both elements must exist.
CenterPositionAB CalculateCenterLeftRight(Element left, Element right, double leftPadding) {
  double widthLeft = GetWidth(left) * left->localScale().x, widthRight = GetWidth(right) * right->localScale().x;
  double posA = widthLeft - (widthLeft + leftPadding + widthRight) / 2;
  return {posA, posA + leftPadding};
}

// --- Pictures.

Rect GetUVRect(const Sprite& sprite) { return GetUVRect(sprite, {}); }
Rect GetUVRect(const Sprite& sprite, Vec4 offset) {
  // Works on a copy, because the sprite passed in may be shared.
  Sprite part = sprite;
  // x and y are cut off on both sides, z and w additionally at the far ends. A rectangle of 100 x
  // 50 at (0, 0) with the offset (2, 3, 4, 5) becomes 92 x 39 at (2, 3).
  part.rect = {part.rect.x + offset.x, part.rect.y + offset.y, part.rect.width - 2 * offset.x - offset.z,
               part.rect.height - 2 * offset.y - offset.w};
  // Without a texture there is nothing to normalise by, so the rectangle stays in pixels.
  return part.texture ? part.uv() : part.rect;
}

void SetSprite(Ref<RawImage> image, const SpriteCache& entry) {
  // An empty entry clears the texture here, whereas TrySetSprite leaves the graphic untouched.
  image->texture = entry.sprite ? entry.sprite->texture : nullptr;
  image->uvRect = entry.uvRect;
}

bool TrySetSprite(Ref<Graphic> graphic, const SpriteCache& entry) {
  // False means that nothing was changed: the entry is empty, or the graphic is neither an Image
  // nor a RawImage. An Image takes the sprite itself and doesn't use uvRect.
  if (!entry.sprite) return false;
  if (auto image = graphic.as<Image>())
    image->sprite = entry.sprite;
  else if (auto raw = graphic.as<RawImage>())
    SetSprite(raw, entry);
  else
    return false;
  return true;
}

// --- New and found objects.

Ref<Object> CreateUIObject(std::string_view name, Element parent, const UIPlace& place) {
  // The parent is given at creation and the place set afterwards, so the values of place apply
  // under that parent.
  auto object = Object::create(name, parent, true);
  object->setAnchoredPosition(place.anchoredPosition);
  object->setSizeDelta(place.size);
  object->setLocalScale(place.scale);
  object->setLocalRotation(place.rotation);
  return object;
}

}  // namespace UIExtension
