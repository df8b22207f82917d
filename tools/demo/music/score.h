#pragma once
#include "tools/demo/music/notation.h"

// A piece of music, laid out in time: what is heard, and what the player plays of it.
namespace demo {

struct Score {
  static constexpr int ticksPerBeat = 960;

  struct Part {
    int ticks, pitch;
  };
  struct Note {
    int tick = 0;
    std::vector<Part> parts{};  // it glides from one to the next
    bool isAccented = false;
    bool isFigure = false;
    int loudness = 100;  // percent
    int ring = 0;        // ticks that it is heard after its parts
    int end() const;     // of its parts
  };
  struct Voice {
    std::string name{};
    int program = 0, volume = 90, place = 0, reverb = 40;
    int lowest = 55;     // tone of its figures
    int echo = 0;        // steps
    bool rings = false;  // the notes of figures, until the chord changes
    std::vector<Note> notes{};
  };
  struct Hit {
    int tick, key;
    double force;
  };
  struct Section {
    int tick = 0, end = 0;
    std::string played{};  // the voice that the player plays
  };

  std::string title{};
  std::string source{};  // the text that it was read from
  int beatsPerMinute = 120, beatsPerMinuteAfter = 120;
  int turn = INT_MAX;                      // the tick of the second tempo
  int beatsPerBar = 4, bar = 0, step = 0;  // ticks
  bool isLoop = false;
  int loudness = -14;            // LUFS
  double seconds = 0, fade = 0;  // of the whole, and of its soft end
  double preview = 0;            // the second with which it begins
  int end = 0;                   // of the last bar
  std::vector<Voice> voices{};
  Voice kit{};
  std::vector<Hit> hits{};
  std::vector<Section> sections{};

  double secondOf(double tick) const;
  double tickOf(double second) const;
  int strengthOf(
      int tick) const;  // 4 on the first beat of a bar, 3 in its middle, 2 on others, 1 on half beats, else 0
};

Score readScore(const std::filesystem::path&);         // a mistake is told with its line
std::filesystem::path scoreFolder();                   // where all of them lie
Shared<const Score> scoreOf(const std::string& name);  // one of them, which is read once

}  // namespace demo
