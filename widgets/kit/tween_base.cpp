/*
 * Moves `factor` towards 0 or 1, hands it to Apply and disables itself at the end; Play goes on
 * from where it stands.
 */
#include "widgets/kit/tween_base.h"

COMPONENT(TweenBase)

void TweenBase::Restart(double seconds) {
  duration = float(seconds);
  factor = 0;
  Play(true);
}

void TweenBase::Play(bool forward) {
  forward_ = forward;
  setEnabled(duration > 0);
  if (duration > 0) return;
  factor = forward ? 1 : 0;
  Apply(factor);
}

void TweenBase::eachFrame() {
  double step = duration > 0 ? Time::unscaledDelta() / duration : 1;
  factor = float(clamp01(factor + (forward_ ? step : -step)));
  Apply(factor);
  // clamp01 yields the ends exactly, so comparing for equality works.
  if (factor == (forward_ ? 1 : 0)) setEnabled(false);
}
