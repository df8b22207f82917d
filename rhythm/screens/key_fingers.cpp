#include "rhythm/screens/key_fingers.h"

std::string_view KeyFingers::KeysOf(Lanes::MODE mode) {
  if (mode == Lanes::MODE::_13K) return "awsedftgyhujk";
  return mode == Lanes::MODE::_7K ? "sdf jkl" : "dfjk";
}

void KeyFingers::Forget() {
  lanes_ = {};
  hasForgotten_ = true;
}

void KeyFingers::Collect(Lanes::MODE mode, const PlayEffects& track, std::vector<Finger>& into) {
  int32_t lane = 0;
  for (char key : KeysOf(mode)) {
    CollectKey(Key(key), lane, track.LaneCenter(lane), into);
    lane += Lanes::StrideOf(mode);
  }
  hasForgotten_ = false;
}

void KeyFingers::CollectKey(Key key, int32_t lane, Vec2 place, std::vector<Finger>& into) {
  constexpr int32_t firstId = 100;
  auto& [presses, latest] = lanes_[size_t(lane)];
  std::array<bool, 2> isTold{};
  auto tell = [&](size_t press, TouchPhase phase, int64_t timeUs) {
    into.push_back({firstId + 2 * lane + int32_t(press), place, phase, timeUs, lane});
    isTold[press] = true;
  };
  auto end = [&](size_t press, int64_t timeUs) {
    tell(press, TouchPhase::Ended, timeUs);
    presses[press] = {};
  };

  if (hasForgotten_) presses[latest].isDown = Input::keyHeld(key) && !Input::keyDown(key);
  for (size_t press : {0, 1})
    if (presses[press].endUs) end(press, *presses[press].endUs);
  for (auto& event : Input::keys()) {
    if (event.key != key || event.repeat) continue;
    if (event.down && !presses[1 - latest].isDown) {
      latest = 1 - latest;
      presses[latest].isDown = true;
      tell(latest, TouchPhase::Began, event.timeUs);
    } else if (!event.down && presses[latest].isDown) {
      if (isTold[latest])
        presses[latest].endUs = event.timeUs;
      else
        end(latest, event.timeUs);
    }
  }
  for (size_t press : {0, 1})
    if (presses[press].isDown && !isTold[press]) tell(press, TouchPhase::Stationary, 0);
}
