#include "settings/rules/note_passage.h"

#include <algorithm>

int NoteRow::StepsOf(float delay) { return int(delay * 100) / 5; }

double NoteRow::PlaceAt(double clock) {
  constexpr double rest = 1, share = 0.065, path = -3000;
  return path * std::clamp((clock - rest) * share, 0.0, 1.0);
}
double NoteRow::Place() const { return PlaceAt(clock_); }

// The row jumps back by ten notes, which nobody sees. A note that arrives in that frame clicks as any other.
bool NoteRow::Advance(double seconds, double marker) {
  constexpr double end = 13.29, again = 3.34;
  double next = std::min(clock_ + seconds, end), before = PlaceAt(clock_), after = PlaceAt(next);
  clock_ = next < end ? next : again;
  for (int i = 0; i < count; ++i) {
    double note = firstPlace + distance * i;
    if (note + before > marker && note + after <= marker) return true;
  }
  return false;
}
