/*
 * Subtracts a note's tick from the top's, after rescaling ticks of another tempo to the present
 * one.
 */
#include "rhythm/rules/note_distance.h"

#include "foundation/log.h"

double TicksBelowTop(const Note& note, double topTick) { return topTick - note.Tick; }

double TicksBelowTop(const Note& note, double topTick, const TempoPlace& place) {
  double begin = place.before ? place.before->TickEnd : 0, within = note.Tick - begin;
  if (within < 0) DebugX::LogError(fmt::format("CANNOT - THIS : {} = {} - {}", within, note.Tick, begin));
  // At 120 now and 60 there, 100 ticks into the note's tempo count as 200.
  return topTick - (place.own.CalculatedStartTick + place.beatPerMinute / place.noteBeatPerMinute * within);
}
