#include "net/time_control.h"

DateTime TimeControl::CurrentTime() { return DateNone; }
