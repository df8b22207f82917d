#pragma once
#include <fstream>

#include "tests/support/folder.h"
#include "tools/demo/music/score.h"

// Small scores that stand in a test.
inline demo::Score scoreFrom(const std::string& text) {
  Folder folder;
  std::ofstream(folder.path / "small.song") << text;
  return demo::readScore(folder.path / "small.song");
}

// A melody of a dry stroke, at 120 beats a minute.
inline demo::Score scoreWith(const std::string& melody, const std::string& head = "tempo 120\n") {
  auto bars = std::ranges::count(melody, '|') + 1;
  return scoreFrom(
      fmt::format("{}voice lead 115 reverb 0\nsection all {}\n  chords C\n  play lead\n  lead {}\norder all\n", head,
                  bars, melody));
}
