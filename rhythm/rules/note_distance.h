#pragma once
#include "rhythm/rules/tempo.h"

// How far a note has come down from the top of the track, in ticks of the present tempo. `topTick` is the tick at the
// top.
double TicksBelowTop(const Note&, double topTick);

// The same in a chart with several tempos: quicker parts are as much shorter on the track as they take less time.
struct TempoPlace {
  double beatPerMinute, noteBeatPerMinute;  // of the present tempo, of the note's
  const TempoInfo& own;                     // the note's tempo
  const TempoInfo* before;                  // the one before that; null: there is none
};
double TicksBelowTop(const Note&, double topTick, const TempoPlace&);
