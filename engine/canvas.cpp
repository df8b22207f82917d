#include "engine/canvas.h"

#include "engine/draw_list.h"
#include "engine/kinds.h"

namespace engine {

COMPONENT(Canvas)
COMPONENT(CanvasGroup)
COMPONENT(Mask)

Ref<Graphic> graphicAt(Vec2) { return {}; }
void drawCanvases(const Camera&, DrawList&) {}

}  // namespace engine
