/*
 * Derives the fan of lines from a vanishing point, an angle and a number of lines. Reset places
 * the lines on the bottom line, takes the lane middles from neighbouring lines, and stores the
 * vectors that the Sample methods scale. It must run again when Top, Bottom, Degree, Count or
 * IsDivide changes.
 */
#include "rhythm/rules/track_layout.h"

namespace {

// Where the lines meet the bottom line, for a track that is `half` wide to each side.
std::vector<double> LinePlaces(int32_t count, double half, bool isDivide) {
  int32_t pairs = count / 2, odd = count % 2;
  double margin = half / (pairs + odd) * 0.5;
  std::vector<double> places(static_cast<size_t>(count));
  if (isDivide) {
    for (int32_t i = 0; i < count; ++i)
      places[size_t(i)] = lerp(margin - half, half - margin, double(i) / std::max(1, count - 1));
    return places;
  }
  for (int32_t i = 0; i < pairs; ++i) {
    // Mirrored pairs: five lines with a half width of 6 have a margin of 1 and stand at -5, -2, 0,
    // 2 and 5. With isDivide they stand at -5, -2.5, 0, 2.5 and 5.
    places[size_t(i)] = margin - half * (1 - double(i) / pairs);
    places[size_t(pairs + odd + i)] = half * (i + 1) / pairs - margin;
  }
  return places;  // of an odd number the middle one stands at 0
}

std::vector<Vec2> Ways(Vec2 top, const std::vector<Vec2>& bottom, double direction) {
  std::vector<Vec2> ways;
  for (Vec2 place : bottom) ways.push_back((place - top) * direction);
  return ways;
}

}  // namespace

void TrackLayout::Reset() {
  // Clearing BottomPos is what turns IsEnabled off.
  if (Bottom == 0 || Count <= 0 || Degree <= 0 || Degree >= 90) {
    for (auto list : {&BottomPos, &TopToBottom, &BottomToTop}) list->clear();
    return;
  }
  constexpr double radians = std::numbers::pi / 180;
  TopPos = {0, Top};
  BottomPos.clear();
  for (double x : LinePlaces(Count, (double(Top) - Bottom) / std::tan(Degree * radians), IsDivide))
    BottomPos.push_back({x, Bottom});

  CenCount = Count - 1;
  BottomCenPos.clear();
  for (size_t i = 0; i + 1 < BottomPos.size(); ++i) BottomCenPos.push_back((BottomPos[i] + BottomPos[i + 1]) * 0.5);

  TopToBottom = Ways(TopPos, BottomPos, 1);
  BottomToTop = Ways(TopPos, BottomPos, -1);
  TopToBottomCen = Ways(TopPos, BottomCenPos, 1);
  BottomCenToTop = Ways(TopPos, BottomCenPos, -1);
}
