#pragma once

namespace MathHelper {

// The progress (0..1) that a loading screen shows now. It moves in a straight line from `previous` to `target`, where
// it arrives manualTime × target seconds of game time after `startTime`, and then stays.
double CalculateATS(double startTime, double manualTime, double target, double previous);

}  // namespace MathHelper
