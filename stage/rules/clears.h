#pragma once
#include "data/records/music.h"

// What counts as cleared.
namespace GameControl {

// Who has cleared a song has also cleared its easier difficulties; with `clearLowDiffcult` false, that one alone
// counts.
bool ContainsGrade(const Shared<Record>&, Difficult, bool clearLowDiffcult = true);

}  // namespace GameControl
