#pragma once
#include "app/ports/port.h"

// The store and purchases.
namespace Ports {

inline Port<void()> ZVP_Open{"ZVP_Open"}, ZVP_Close{"ZVP_Close"};
inline Port<bool()> StoreAssist_IsViewingStore{"StoreAssist_IsViewingStore"};
inline Port<bool()> StoreAssist_HasInstance{"StoreAssist_HasInstance"};  // a store was opened and not closed
inline Port<void()> StoreAssist_ResetAudio{"StoreAssist_ResetAudio"};

}  // namespace Ports
