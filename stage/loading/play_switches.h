#pragma once

// Sets what the play that is selected shows and does (IngameView's switches).
void SetPlaySwitches();
void SelectBuiltInMusic();  // for a calibration or the first lesson: both have a song of their own
