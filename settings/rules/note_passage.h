#pragma once

// The notes that glide past the marker of the latency popup, in units of the screen.
namespace NoteRow {

inline constexpr int count = 15;
inline constexpr double firstPlace = -27, distance = 194;
inline constexpr double markerStep = 9;  // for 0.05 s of delay

// Where the row lies after so many seconds, and the clock after the next ones: the row jumps back by ten notes before
// it ends.
double PlaceAt(double clock);
double Advance(double clock, double seconds);

// While the row moved to the left, a note passed the marker.
bool HasPassed(double before, double after, double marker);

int StepsOf(float delay);  // of the marker, for a delay in seconds

}  // namespace NoteRow
