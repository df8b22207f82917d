#pragma once
#include "tests/support/test.h"

// A picture on the screen, or inside another object. Its middle is counted from the middle of what it stands in.
inline Ref<Object> picture(std::string_view name, Vec2 middle, Vec2 size, Ref<Object> parent = {}) {
  auto made = Object::create(name, parent, true);
  made->setSizeDelta(size);
  made->setAnchoredPosition(middle);
  made->add<Image>();
  return made;
}

// The middle of the headless screen, which is as many pixels wide as the layouts have units.
constexpr Vec2 screenMiddle{568, 320};
