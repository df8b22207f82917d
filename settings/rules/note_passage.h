#pragma once

// The notes that glide past the marker of the latency popup, in units of the screen.
class NoteRow {
 public:
  static constexpr int count = 15;
  static constexpr double firstPlace = -27, distance = 194;
  static constexpr double markerStep = 9;  // for 0.05 s of delay

  static int StepsOf(float delay);  // of the marker, for a delay in seconds

  double Place() const;  // of the row: it moves to the left, and starts anew before it ends
  // So many seconds later. True: a note has passed the marker.
  bool Advance(double seconds, double marker);

 private:
  double clock_ = 0;

  static double PlaceAt(double clock);
};
