#include "engine/input.h"

namespace engine {

int Pointers::dragThreshold = 20;

Ref<Object> Pointers::under(Vec2) { return {}; }
Ref<Object> Pointers::selected() { return {}; }
void Pointers::select(Ref<Object>) {}

}  // namespace engine
