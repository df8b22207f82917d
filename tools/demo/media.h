#pragma once
#include "tools/demo/world.h"

// Sounds and videos of the demo content. What they hold is plain, so that one hears and sees which file it is.
namespace demo {

// A song of drums, bass and a melody. Beat 0 is the first sample.
struct Tune {
  int number = 0;  // another one, another melody
  double beatsPerMinute = 120;
  double seconds = 60;
  double from = 0;     // a preview begins later
  int turn = INT_MAX;  // from this beat on it has another tempo
  double beatsPerMinuteAfter = 120;
};
double beatOf(const Tune&, double second);
double secondOf(const Tune&, double beat);

// The melody has two notes a beat, of so many pitches.
constexpr int pitches = 10;
int pitchOf(const Tune&, int note);

File songFile(const Tune&);                                      // Ogg Vorbis, whatever its name says
std::string song(World&, const std::string& name, const Tune&);  // these give the address, as World::image
std::string tone(World&, const std::string& name, int pitch);    // two short notes; 0 is the lowest
std::string loop(World&, const std::string& name, int width, int height,
                 int look);  // 3 s; the name ends with .webm or .mp4

}  // namespace demo
