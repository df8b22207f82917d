#pragma once
#include "rhythm/note.h"

struct IngameTouch;

// One long note: a chain of points from its start to its last one.
struct LongNoteInfo {
  // Chains the points that belong to this start. The notes are those of the whole chart.
  static void Create(Note& start, NoteArray& notes);
  // Points that no chain has taken become taps. For when all chains are there.
  static void ReleaseOrphans(NoteArray& notes);

  void Clear();

  Note *Start = nullptr, *Last = nullptr;
  Note* Current = nullptr;  // the point that the player has reached; null before and behind all
  float ComboDuration = 0;  // held time that is no whole combo tick yet
  bool IsMiss = false, IsMissEvenOnce = false;
  bool IsReleased = false, IsReleasedEvenOnce = false;
  const IngameTouch* Touch = nullptr;  // that holds it
};
