#include "settings/rules/note_passage.h"

#include <algorithm>

double NoteRow::PlaceAt(double clock) {
  constexpr double rest = 1, share = 0.065, path = -3000;
  return path * std::clamp((clock - rest) * share, 0.0, 1.0);
}

double NoteRow::Advance(double clock, double seconds) {
  constexpr double end = 13.29, again = 3.34;
  clock += seconds;
  return clock >= end ? again : clock;
}

bool NoteRow::HasPassed(double before, double after, double marker) {
  for (int i = 0; i < count; ++i) {
    double note = firstPlace + distance * i;
    if (note + before > marker && note + after <= marker) return true;
  }
  return false;
}

int NoteRow::StepsOf(float delay) { return int(delay * 100) / 5; }
