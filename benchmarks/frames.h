#pragma once
#include "engine/drive.h"

// Frames of the game, and what they cost.
struct Frames {
  Headless& game;
  double sum = 0, longest = 0;  // milliseconds
  int count = 0;

  void run(int frames, const std::function<void()>& first = {}) {  // first: happens in the first of them
    for (int i = 0; i < frames; i++) {
      auto start = std::chrono::steady_clock::now();
      if (i == 0 && first) first();
      game.step();
      std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
      sum += passed.count(), longest = std::max(longest, passed.count()), count++;
    }
  }
};
