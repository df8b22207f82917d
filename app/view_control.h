#pragma once
#include "content/types.h"

// What screens ask for when they want to show something that others show, too.
namespace ViewControl {

void InnerOpen();                                  // settings of the engine, before the first screen
Shared<DownloadPath> ToProfilePath(int32_t code);  // a player's picture; null when there is none of that code

}  // namespace ViewControl
