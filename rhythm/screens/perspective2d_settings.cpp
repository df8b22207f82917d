/*
 * Has Reset run once the base class has finished its creation.
 */
#include "rhythm/screens/perspective2d_settings.h"

COMPONENT(Perspective2dSettings)

void Perspective2dSettings::whenCreated() {
  Super::whenCreated();
  Reset();
}
