#pragma once
#include "engine/std.h"

// Who plays against a player when nobody else does: a text file in opponents/.
//
//   name Mira
//   hits 0.9               share of notes hit; the score grows evenly to that
//   score 190000           or: same, as the player has in the end
//   at 12 item 101 0       seconds after the start, item code, level
//   at 20 shield
//   at 40 leave            or: cut, silent, late 3000 (milliseconds)
namespace standin {

struct Opponent {
  struct Deed {
    int64_t at = 0;  // milliseconds after the start
    std::string what;
    int64_t code = 0, level = 0;
  };
  std::string name;
  double hits = 1;
  int64_t score = 0;
  bool isEqual = false;  // ends with the player's score
  std::vector<Deed> deeds;

  static Opponent read(const std::string& file);  // "steady"; throws when there is none, or a line is wrong
};

}  // namespace standin
