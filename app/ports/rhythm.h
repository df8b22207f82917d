#pragma once
#include "app/ports/port.h"

// The chart library.
namespace Ports {

// A negative code: it failed.
inline Port<int32_t(int32_t contextCapacity, int32_t seqCapacity, int32_t streamCapacity)> seq_open{"seq_open"};
inline Port<void()> seq_close{"seq_close"};
inline Port<void()> SeqContext_OpenJni{"SeqContext_OpenJni"};
inline Port<void()> SeqContext_CloseJni{"SeqContext_CloseJni"};

}  // namespace Ports
