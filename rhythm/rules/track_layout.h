#pragma once
#include "foundation/types.h"

// The track in a fake perspective: all lines begin in one vanishing point and fan out to places on a bottom line. The
// lanes lie between the lines. How far something has come down is a fraction, 0 at the top and 1 at the bottom line;
// larger ones lie below it.
struct TrackLayout {
  float Top = 0, Bottom = 0;  // heights of the vanishing point and of the bottom line
  float Degree = 0;           // between the bottom line and the sides of the track
  int32_t Count = 0;          // of lines
  float Acceleration = 1;     // above 1: what comes down starts slowly
  bool IsDivide = false;      // equal distances also between an odd number of lines

  void Reset();  // finds the following. Values that make no track leave no lines
  bool IsEnabled() const { return !BottomPos.empty(); }

  int32_t CenCount = 0;  // lanes
  Vec2 TopPos;
  std::vector<Vec2> BottomPos, TopToBottom, BottomToTop;           // of each line
  std::vector<Vec2> BottomCenPos, TopToBottomCen, BottomCenToTop;  // of the middle of each lane

  double ToAcceleration(double y01) const { return std::pow(std::max(y01, 0.0), double(Acceleration)); }  // above: 0
  Vec2 SampleTopToBottom(int32_t line, double y01) const { return TopPos + TopToBottom.at(size_t(line)) * y01; }
  Vec2 SampleBottomToTop(int32_t line, double y01) const {
    return BottomPos.at(size_t(line)) + BottomToTop.at(size_t(line)) * y01;
  }
  Vec2 SampleTopToBottomCen(int32_t lane, double y01) const { return TopPos + TopToBottomCen.at(size_t(lane)) * y01; }
  Vec2 SampleBottomCenToTop(int32_t lane, double y01) const {
    return BottomCenPos.at(size_t(lane)) + BottomCenToTop.at(size_t(lane)) * y01;
  }
};
