#pragma once
#include "foundation/types.h"

// A circle, and the arcs of it where particles begin. Degrees count counter-clockwise from the right.
class Perspective2dSphereSettings : public Component {
 public:
  struct DegreeInfo {  // an arc
    float DegreeStart = 0, DegreeEnd = 0;
    float DegreeCenter = 0, ThetaStart = 0, ThetaEnd = 0, ThetaCenter = 0;  // the latter in radians
    Vec2 PosStart, PosEnd, PosCenter;                                       // on the circle
    GROUP_FIELDS(DegreeInfo, DegreeStart, DegreeEnd)
  };

  Vec2 Center;
  float Radius = 0;
  std::vector<DegreeInfo> Degrees;  // none: the whole circle

  int32_t Count() const { return int32_t(Degrees.size()); }
  void Reset();  // finds what follows from the arcs' ends

  static double NormalizeDegree(double);                       // 0 to 360
  static double LerpDegree(double from, double to, double t);  // counter-clockwise, also through 0
  static Vec2 RadToDirection(double radians) { return {std::cos(radians), std::sin(radians)}; }
  static Vec2 DegreeToDirection(double degrees) { return RadToDirection(ToRadians(degrees)); }
  static double ToRadians(double degrees) { return degrees * std::numbers::pi / 180; }
  Vec2 RadToPos(double radians) const { return Center + RadToDirection(radians) * Radius; }
  Vec2 DegreeToPos(double degrees) const { return RadToPos(ToRadians(degrees)); }
  Vec2 LerpDegreePos(double from, double to, double t) const { return DegreeToPos(LerpDegree(from, to, t)); }

  void whenCreated() override;
  FIELDS(Perspective2dSphereSettings, Component, Center, Radius, Degrees)
};
