#pragma once
#include "engine/engine.h"

// A layout object at this place, counted from the middle of its parent.
inline Ref<Object> MakeElement(Ref<Object> parent, Vec2 at, Vec2 size) {
  auto made = Object::create("element", parent, true);
  made->setAnchoredPosition(at);
  made->setSizeDelta(size);
  return made;
}
