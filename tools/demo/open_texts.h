#pragma once

namespace demo {

// The texts of resources/texts/, open in the game as after a download: for tours and tests that show popups.
void openTexts();

}  // namespace demo
