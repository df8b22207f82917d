#pragma once
#include "ui/sprites.h"

// Colours, places and sizes of what lies on a canvas.
namespace UIExtension {

// --- Colours: a channel that isn't named stays as it is.
void SetRed(Ref<Graphic>, float);
void SetGreen(Ref<Graphic>, float);
void SetBlue(Ref<Graphic>, float);
void SetAlpha(Ref<Graphic>, float);
void SetRedGreen(Ref<Graphic>, float r, float g);
void SetRedBlue(Ref<Graphic>, float r, float b);
void SetRedAlpha(Ref<Graphic>, float r, float a);
void SetRGA(Ref<Graphic>, float r, float g, float a);
void SetRGB(Ref<Graphic>, float r, float g, float b);  // and opaque
void SetRGBA(Ref<Graphic>, float r, float g, float b, float a);

// --- Anchors and sizes.
void SetDefaultScale(Element);
void SetAnchors(Element, Vec2);
void SetPivotAndAnchors(Element, Vec2);
Vec2 GetSize(Element);  // zero for none
double GetWidth(Element);
double GetHeight(Element);
void SetSize(Element, Vec2);  // it grows and shrinks around its pivot, whatever its anchors
void SetSize(Element, double width, double height);
void SetWidth(Element, double);
void SetHeight(Element, double);
void MakePixelPerfect(Ref<Graphic>);  // its size in whole units

// --- Places, counted like its local position. One number moves one direction only; a point moves the middle of the
// named edge there.
void SetPositionOfPivot(Element, Vec2);
void SetLeftBottomPosition(Element, Vec2);
void SetLeftTopPosition(Element, Vec2);
void SetRightBottomPosition(Element, Vec2);
void SetRightTopPosition(Element, Vec2);
void SetLeftPosition(Element, Vec2);
void SetRightPosition(Element, Vec2);
void SetTopPosition(Element, Vec2);
void SetBottomPosition(Element, Vec2);
void SetLeftPosition(Element, double x);
void SetRightPosition(Element, double x);
void SetTopPosition(Element, double y);
void SetBottomPosition(Element, double y);

// Two elements side by side, centred together on 0: where the left one ends and where the right one begins.
struct CenterPositionAB {
  double posA, posB;
};
CenterPositionAB CalculateCenterLeftRight(Element left, Element right, double leftPadding);

// --- Pictures.
Rect GetUVRect(const Sprite&);                    // its share of the texture
Rect GetUVRect(const Sprite&, Vec4 pixelOffset);  // x, y: cut off at the left and below; x + z, y + w: at the right and
                                                  // above
void SetSprite(Ref<RawImage>, const SpriteCache&);
bool TrySetSprite(Ref<Graphic>, const SpriteCache&);  // false for what shows no pictures

// --- New and found objects.
struct UIPlace {
  Vec2 anchoredPosition{}, size{};
  Vec3 scale{1, 1, 1};
  Quat rotation{};
};
Ref<Object> CreateUIObject(std::string_view name, Element parent, const UIPlace&);
template <class T>
Ref<T> CreateUIObject(std::string_view name, Element parent, const UIPlace& place = {}) {
  return CreateUIObject(name, parent, place)->template add<T>();
}
template <class T>
Ref<T> GetComponentInParent(Element element) {  // on it, or on the nearest one above
  return element ? element->getInParents<T>() : Ref<T>();
}

}  // namespace UIExtension
