/*
 * Turns the box collider into a rectangle when the button is first enabled, or at each enabling if
 * isDynamic is set.
 */
#include "widgets/controls/ui_button_code.h"

COMPONENT(UIButtonCode)

void UIButtonCode::SetButtonCollider(Ref<BoxCollider> collider) {
  collider_ = collider;
  if (!collider) return;
  Vec3 scale = object()->localScale(), place = object()->localPosition();
  double width = collider->boxSize.x * scale.x, height = collider->boxSize.y * scale.y;
  // From centre to corner: at place 100, with box 40, scale 2 and centre 0, the width is 80 and x
  // is 60.
  rect = {place.x + collider->center.x * scale.x - width / 2, place.y + collider->center.y * scale.y - height / 2,
          width, height};
}

void UIButtonCode::SetRect(double x, double y) {
  rect.x = x;
  rect.y = y - rect.height;
}

void UIButtonCode::whenEnabled() {
  Super::whenEnabled();
  if (!collider_ || isDynamic) SetButtonCollider(object()->get<BoxCollider>());
}
