/*
 * Before drawing, puts the object's right edge gap units left of where the centred letters begin.
 */
#include "ui/widgets/beside_text.h"

void BesideText::beforeDraw() {
  Super::beforeDraw();
  if (!text) return;
  Rect box = text->object()->rect();
  // Text wider than its box counts as the box's width.
  double letters = std::min(text->preferredWidth(), box.width);
  Vec3 at = object()->localPosition();
  double x = text->object()->localPosition().x + box.center().x - letters / 2 - gap - object()->rect().xMax();
  if (at.x != x) object()->setLocalPosition({x, at.y, at.z});
}

COMPONENT(BesideText)
