#pragma once
#include "foundation/log.h"

// The phone shakes for a moment. This machine can't: it counts, and says so in the log.
namespace korrimo {

inline int32_t Vibrations = 0;
inline void Vibrate() {
  ++Vibrations;
  DebugX::Log("the phone vibrates");
}

}  // namespace korrimo
