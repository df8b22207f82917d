#pragma once
#include "app/ports/port.h"

// What the player has.
namespace Ports {

inline Port<void(bool forced)> UserControl_UpdateHeadphone{"UserControl_UpdateHeadphone"};  // they recharge with time

}  // namespace Ports
