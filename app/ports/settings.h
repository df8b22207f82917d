#pragma once
#include "app/ports/port.h"

// Notices.
namespace Ports {

inline Port<void()> ServerNoticeControl_StopServerNotice{"ServerNoticeControl_StopServerNotice"};

}  // namespace Ports
