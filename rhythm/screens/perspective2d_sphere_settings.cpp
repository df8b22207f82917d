/*
 * Derives each arc's middle, radians and points on the circle from its end degrees, at creation
 * and whenever Reset is called.
 */
#include "rhythm/screens/perspective2d_sphere_settings.h"

COMPONENT(Perspective2dSphereSettings)

double Perspective2dSphereSettings::NormalizeDegree(double degree) {
  // fmod keeps the sign: -450 becomes -90, and the last step makes 270 of it.
  if (degree < -360 || degree >= 360) degree = std::fmod(degree, 360);
  return degree < 0 ? degree + 360 : degree;
}

double Perspective2dSphereSettings::LerpDegree(double from, double to, double t) {
  from = NormalizeDegree(from);
  to = NormalizeDegree(to);
  if (from < to) return from + (to - from) * t;
  // From 350 to 10 lie 20 degrees through 0, so half of the way is 360, hence 0. Equal ends span a
  // full turn.
  return NormalizeDegree(from + (to + 360 - from) * t);
}

void Perspective2dSphereSettings::Reset() {
  bool isWhole = Degrees.empty();
  if (isWhole) Degrees.emplace_back().DegreeEnd = 359.99f;
  for (auto& arc : Degrees) {
    arc.DegreeCenter = isWhole ? 180 : float(LerpDegree(arc.DegreeStart, arc.DegreeEnd, 0.5));
    arc.ThetaStart = float(ToRadians(arc.DegreeStart));
    arc.ThetaEnd = float(ToRadians(arc.DegreeEnd));
    arc.ThetaCenter = float(ToRadians(arc.DegreeCenter));
    arc.PosStart = RadToPos(arc.ThetaStart);
    arc.PosEnd = RadToPos(arc.ThetaEnd);
    arc.PosCenter = RadToPos(arc.ThetaCenter);
  }
}

void Perspective2dSphereSettings::whenCreated() {
  Super::whenCreated();
  Reset();
}
