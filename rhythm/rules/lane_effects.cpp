/*
 * Moves the lanes' extra speed and fade smoothly towards targets chosen by the active item and its
 * level. Open restores the defaults and asks the battle for its own values, Update approaches the
 * targets, and ClipRange turns the fade into a clipping panel.
 */
#include "rhythm/rules/lane_effects.h"

#include "rhythm/ports.h"

namespace {

constexpr double changeSpeed = 2;  // share of the way a second, for both
constexpr float fadeRange[2][2] = {
    {1.08f, -0.66f},
    {1.15f, -0.82f}
};

size_t LevelOf(int32_t level) { return level > 0 ? 1 : 0; }

void Approach(float& value, float target, double deltaSec) {
  // The step is a share of what is left, so it slows near the target: 0.1 s covers 20% of it. The
  // clamp keeps a frame longer than 0.5 s from overshooting.
  value += (target - value) * float(clamp01(deltaSec * changeSpeed));
}

}  // namespace

void LaneEffects::Open() {
  constexpr int32_t downLv1 = 150, downLv2 = 151, upLv1 = 152, upLv2 = 153;
  *this = {};
  // The present value goes along as the default, so the reset above must come first.
  auto take = [](Range& range, int32_t down, int32_t up) {
    range.down = RhythmPorts::BattleCommonFloat(down, range.down);
    range.up = RhythmPorts::BattleCommonFloat(up, range.up);
  };
  take(addSpeedRange_[0], downLv1, upLv1);
  take(addSpeedRange_[1], downLv2, upLv2);
}

void LaneEffects::Update(double deltaSec) {
  auto& speeds = addSpeedRange_[LevelOf(RhythmPorts::BattleItemSpeedLevel())];
  float speed = Speed == LANE_EFFECT::SPEED_DOWN ? speeds.down : Speed == LANE_EFFECT::SPEED_UP ? speeds.up : 0;
  Approach(addSpeed, speed, deltaSec);

  auto& fades = fadeRange[LevelOf(RhythmPorts::BattleItemFadeLevel())];
  float fade = Fade == LANE_EFFECT::FADE_OUT ? fades[0] : Fade == LANE_EFFECT::FADE_IN ? fades[1] : 0;
  Approach(fadeValue, fade, deltaSec);
}

Vec4 LaneEffects::ClipRange(const Vec4& usual) const {
  constexpr double lower = 265, adderY = -145, adderHeight = -300;
  // A fadeValue of 1 moves the middle by 265 - 145 = 120 and takes 300 off the height; a negative
  // one does the reverse.
  return {usual.x, usual.y + fadeValue * (lower + adderY), usual.z, usual.w + fadeValue * adderHeight};
}
