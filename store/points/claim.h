#pragma once
#include "engine/task.h"

// A full gauge becomes cards.

inline constexpr int32_t cardsCameByMail = -7010;  // there was no room for them

// Asks the server for the reward, under the loading indicator. Without a card it chooses by itself, or sends a message
// in which the player can. 1000, cardsCameByMail, or the code of what went wrong.
answered<int32_t> Claimed(int16_t reward, std::optional<int32_t> card);
