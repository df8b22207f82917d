#pragma once
#include "stage/screens/result_view.h"

// Takes a picture of the result screen, with the game's logo in place of the share button, and lets the player share
// it.
Task ShareScreen(Ref<ResultView>);
