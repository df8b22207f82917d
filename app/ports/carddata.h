#pragma once
#include "app/ports/port.h"

// Groups and artists that came with the game.
namespace Ports {

inline Port<void()> GroupControl_SetBuiltIn{"GroupControl_SetBuiltIn"};
inline Port<void()> ArtistControl_SetBuiltIn{"ArtistControl_SetBuiltIn"};

}  // namespace Ports
