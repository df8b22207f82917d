#include "app/scenes/nview.h"

COMPONENT(NView)
