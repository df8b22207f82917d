#pragma once
#include "engine/std.h"

// What happens over the ending films, in seconds from their start.
namespace korrimo {

struct SoundCue {
  double at;
  enum Clip : char { Bubble = 'B', VideoHeart = 'V' } clip;
  int heart;  // 0: it pops, 1: left, 2: right, 3: in the middle
};
struct TextCue {
  double at;
  int picture, slot;
  double shown;  // so long
};
struct Cues {
  std::vector<SoundCue> sounds;
  std::vector<TextCue> texts;
};
const Cues& CuesOf(int32_t member, int32_t ending);  // 1 to 4

double SignatureDelay(int32_t member);           // of the fourth ending
int32_t FilmOf(int32_t member, int32_t ending);  // the code of its extra resource

}  // namespace korrimo
