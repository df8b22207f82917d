#include "engine/scroll.h"

#include "engine/kinds.h"

namespace engine {

void ScrollBar::showValue() { Super::showValue(); }
COMPONENT(ScrollBar)

Vec2 ScrollView::normalized() const { return {0, 1}; }
void ScrollView::setNormalized(Vec2) {}
bool ScrollView::pointer(const PointerEvent&) { return false; }
void ScrollView::beginDrag(const PointerEvent&) { dragging_ = true; }
void ScrollView::drag(const PointerEvent&) {}
void ScrollView::endDrag(const PointerEvent&) { dragging_ = false; }
void ScrollView::placeContent(Vec2) {}
void ScrollView::whenDisabled() { Super::whenDisabled(); }
void ScrollView::eachFrameLate() {}
COMPONENT(ScrollView)

}  // namespace engine
