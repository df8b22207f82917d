#pragma once
#include "tools/demo/world.h"

// Invented names, in Korean and English letters.
namespace demo {

struct Name {
  std::string korean, english;
};

Name inventName(World&, int syllables);
Name inventTitle(World&);  // of a song or an event: two words
int32_t textOf(World&, const Name&);

}  // namespace demo
