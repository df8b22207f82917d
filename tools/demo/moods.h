#pragma once
#include "tools/demo/world.h"

// A singer from head to hip, who says nothing, has a heart beside the head, or a rain cloud.
namespace demo {

enum class Mood { Plain, Happy, Sad };

File moodFile(int artist, Mood);

}  // namespace demo
