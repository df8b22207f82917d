#pragma once
#include "device/kits/share_kit.h"

// Some errors come without a code, but with one in their text: "The album is closed Code=3311".
void CheckResult(ShareResult&);
