#include "app/nview.h"

COMPONENT(NView)
