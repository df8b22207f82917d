/*
 * Writes positions and flat scales part by part, reading the other part back first. The x and y
 * setters end in SetLocalPositionXY, which writes the anchored position of layout objects and the
 * local position of others. The value they read back must come from that same property.
 */
#include "ui/placement.h"

namespace EngineExtension {

void SetLocalPositionXY(Element element, double x, double y) {
  // The anchored position has only x and y, so a layout object's depth is left alone here.
  if (element->isLayout())
    element->setAnchoredPosition({x, y});
  else
    element->setLocalPosition({x, y, element->localPosition().z});
}
void SetLocalPositionX(Element element, double x) {
  SetLocalPositionXY(element, x, element->isLayout() ? element->anchoredPosition().y : element->localPosition().y);
}
void SetLocalPositionY(Element element, double y) {
  SetLocalPositionXY(element, element->isLayout() ? element->anchoredPosition().x : element->localPosition().x, y);
}
void SetLocalPositionYZ(Element element, double y, double z) {
  SetLocalPositionY(element, y);
  SetLocalPositionZ(element, z);
}
void SetLocalPositionXZ(Element element, double x, double z) {
  SetLocalPositionX(element, x);
  SetLocalPositionZ(element, z);
}

void SetSize(Element element, Vec2 size) {
  if (element) element->setLocalScale({size.x, size.y, 0});
}
void SetWidth(Element element, double width) {
  if (element) SetSize(element, {width, element->localScale().y});
}
void SetHeight(Element element, double height) {
  if (element) SetSize(element, {element->localScale().x, height});
}

}  // namespace EngineExtension
