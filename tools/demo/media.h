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

// A sound of any name; `sample` gives left and right, -1..1.
File soundFile(std::string description, double seconds, std::function<std::array<float, 2>(double seconds)> sample);
File songFile(const Tune&);
double frequencyOf(int step);  // of a scale without half tones: any two of its notes go together

std::string song(World&, const std::string& name, const Tune&);              // these give the address, as World::image
std::string tone(World&, const std::string& name, int pitch);                // two short notes; 0 is the lowest
std::string speech(World&, const std::string& name, int speaker, int line);  // of an artist

// A video of 3 s, which ends where it began: `turn` goes from 0 to 2 pi. The name ends with .webm or .mp4. `tune`: that
// one is heard.
std::string film(World&, const std::string& name, const std::string& description, int width, int height,
                 std::optional<int> tune, std::function<void(double turn, std::span<Color32>)> paint);
// One of coloured lights.
std::string loop(World&, const std::string& name, int width, int height, int look, bool isHeard = false);

}  // namespace demo
