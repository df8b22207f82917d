/*
 * Lists the tempos of a sequence, gives notes the index of theirs, and lays the tempos out on one
 * axis in ticks of the present one. The list must be filled before notes are mapped or starts
 * computed.
 */
#include "rhythm/rules/tempo.h"

#include "foundation/log.h"

void Tempos::Open(const SeqContext& context, NoteArray& notes) {
  Clear();
  for (int32_t id = 0; auto* tempo = context.GetTempo(id); ++id)
    tempos_.push_back({id, double(tempo->tickEnd), tempo->beatPerMinute, 0});
  MapNotes(notes);
}

void Tempos::Clear() {
  tempos_.clear();
  nowTempoId_ = -1;
}

void Tempos::MapNotes(NoteArray& notes) const {
  // The index moves forward and does not go back, so notes must come in order of tick. One exactly
  // on a TickEnd belongs to the tempo ending there.
  size_t index = 0;
  for (auto& note : notes) {
    if (note.Tick == 0) continue;
    while (index < tempos_.size() && tempos_[index].TickEnd < note.Tick) ++index;
    if (index == tempos_.size()) {
      DebugX::Log("<color='yellow'>>>EXCEPTION : </color>{0} / {1}", index, index);
      return;
    }
    note.tempoId = int32_t(index);
  }
}

void Tempos::Refresh(int32_t nowTempoId) {
  if (nowTempoId == nowTempoId_) return;
  nowTempoId_ = nowTempoId;
  if (nowTempoId < 0 || size_t(nowTempoId) >= tempos_.size()) return;
  auto present = size_t(nowTempoId);
  auto startOf = [&](size_t i) { return i == 0 ? 0 : tempos_[i - 1].TickEnd; };
  auto lengthOf = [&](size_t i) {
    // With 120 present, 480 ticks at 60 take up 960.
    return tempos_[present].BeatPerMinute / tempos_[i].BeatPerMinute * (tempos_[i].TickEnd - startOf(i));
  };
  double start = startOf(present);
  for (size_t i = present; i < tempos_.size(); start += lengthOf(i++)) tempos_[i].CalculatedStartTick = start;
  start = startOf(present);
  for (size_t i = present; i-- > 0;) tempos_[i].CalculatedStartTick = start -= lengthOf(i);
}

const TempoInfo* Tempos::Find(int32_t id) const {
  return id >= 0 && size_t(id) < tempos_.size() ? &tempos_[size_t(id)] : nullptr;
}
