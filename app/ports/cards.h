#pragma once
#include "app/ports/port.h"

// Cards and groups.
namespace Ports {

inline Port<void(std::string folder, std::string csv)> EmblemInfo_SetPaths{"EmblemInfo_SetPaths"};  // of the emblems
inline Port<void(int32_t group)> InventoryControl_SetSelectedGroupCode{"InventoryControl_SetSelectedGroupCode"};

}  // namespace Ports
