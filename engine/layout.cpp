#include "engine/graphics.h"
#include "engine/kinds.h"

namespace engine {

COMPONENT(LayoutGroup)
COMPONENT(ContentFitter)

void ContentFitter::fit() {}
void rebuildLayout(Ref<Object>) {}

}  // namespace engine
