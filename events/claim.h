#pragma once
#include "net/records.h"

// Shows what the server gave for something that the player claimed: new cards enter the card book, then the popups of
// rewards open one after the other. `begins` is called before them: whoever claimed hides there. `source` names it for
// those who study the game.
Task ShowClaimed(std::vector<RecentProvide> rewards, std::string source, std::function<void()> begins);
