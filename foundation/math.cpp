#include "foundation/math.h"

#include "engine/app.h"

double MathHelper::CalculateATS(double startTime, double manualTime, double target, double previous) {
  if (manualTime == 0 || target == 0) return target;  // there is no way to go, and 0 / 0 would show "NaN"
  double left = 1 - (engine::Time::now() - startTime) / manualTime / target;
  return target + (previous - target) * engine::clamp01(left);
}
