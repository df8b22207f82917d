#pragma once
#include "app/ports/port.h"

// Cards and groups.
namespace Ports {

inline Port<void(std::string folder, std::string csv)> EmblemInfo_SetPaths{"EmblemInfo_SetPaths"};  // of the emblems

}  // namespace Ports
