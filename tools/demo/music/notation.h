#pragma once
#include "engine/std.h"

// The signs of a score: words, numbers, tones and chords, as songs/README.md describes them.
namespace demo {

struct Line {
  int number = 0;  // in its file, from 1; 0: of the whole file
  std::string text{};
};

// What a score does wrong, with its line.
struct Mistake : std::runtime_error {
  Mistake(int inLine, const std::string& reason) : std::runtime_error(reason), line(inLine) {}
  int line;
};
void need(bool isSo, int line, const std::string& otherwise);

std::vector<std::string> wordsOf(std::string_view text);
std::pair<std::string, std::string> firstWordOf(std::string_view text);  // and the rest
int numberIn(std::string_view text, std::string_view what, int least, int most, int line);

// MIDI's number of a tone: 60 for "c4".
int pitchOf(std::string_view tone, int line);

struct Chord {
  int root = 0, bass = 0;    // 0 to 11, from c
  std::vector<int> tones{};  // semitones above the root
  bool has(int pitch) const;
};
Chord chordOf(std::string_view name, int up, int line);

// A word of a melody: "8a4!>8d5", "4r", "8_".
struct Word {
  enum Kind { Tone, Rest, Hold } kind = Tone;
  bool isAccented = false;
  std::vector<std::pair<int, int>> parts{};  // steps and pitch
  int steps() const;
};
bool isMelody(std::string_view bar);                        // else it is a figure
Word wordOf(std::string_view text, int& length, int line);  // `length` is that of the word before

constexpr std::pair<std::string_view, int> drums[] = {
    // with their keys
    {"kick",       36},
    {"rim",        37},
    {"snare",      38},
    {"clap",       39},
    {"brush",      40},
    {"floor",      41},
    {"hat",        42},
    {"low",        45},
    {"pedal",      44},
    {"open",       46},
    {"mid",        47},
    {"crash",      49},
    {"high",       50},
    {"ride",       51},
    {"bell",       53},
    {"tambourine", 54},
    {"splash",     55},
    {"cowbell",    56},
    {"bongo",      60},
    {"conga",      63},
    {"shaker",     70},
    {"block",      76},
    {"triangle",   81},
};

// What stands under that name, or a mistake that tells the names there are.
template <class Named>
auto& known(std::string_view name, Named& all, std::string_view what, int line) {
  std::vector<std::string_view> names;
  for (auto& [each, value] : all) {
    if (each == name) return value;
    names.push_back(each);
  }
  throw Mistake(line, fmt::format("there is no {} '{}'; there are {}", what, name, fmt::join(names, ", ")));
}

}  // namespace demo
