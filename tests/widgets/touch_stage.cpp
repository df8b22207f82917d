/*
 * Holds the one COMPONENT entry for the Recorder of the header.
 */
#include "tests/widgets/touch_stage.h"

COMPONENT(Recorder)
