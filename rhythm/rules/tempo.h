#pragma once
#include "rhythm/note.h"

// One tempo of a chart that has several.
struct TempoInfo {
  int32_t TempoId = 0;
  double TickEnd = 0, BeatPerMinute = 0;
  double CalculatedStartTick = 0;  // its start, in ticks of the present tempo
};

// The tempos of a chart. The track shows notes of later tempos as far away as the present tempo makes them.
class Tempos {
 public:
  void Open(const SeqContext&, NoteArray&);  // also tells each note its tempo
  void Clear();
  void Refresh(int32_t nowTempoId);         // every CalculatedStartTick
  const TempoInfo* Find(int32_t id) const;  // null when there is none

 private:
  std::vector<TempoInfo> tempos_;
  int32_t nowTempoId_ = -1;
  void MapNotes(NoteArray&) const;
};
