#include "rhythm/screens/key_fingers.h"

namespace {

// In the order of the lanes; a blank is the space bar.
std::string_view KeysOf(Lanes::MODE mode) {
  if (mode == Lanes::MODE::_13K) return "awsedftgyhujk";
  return mode == Lanes::MODE::_7K ? "sdf jkl" : "dfjk";
}

}  // namespace

void KeyFingers::Collect(Lanes::MODE mode, const PlayEffects& track, std::vector<Finger>& into) {
  constexpr int32_t firstId = 100;
  auto keys = KeysOf(mode);
  int32_t stride = Lanes::StrideOf(mode);
  for (size_t i = 0; i < keys.size(); ++i) {
    int32_t lane = int32_t(i) * stride;
    auto& press = presses_[size_t(lane)];
    auto tell = [&](TouchPhase phase, int64_t timeUs) {  // a new press is a new finger, while the last one still lifts
      into.push_back({firstId + 2 * lane + press.count % 2, track.LaneCenter(lane), phase, timeUs, lane});
    };
    bool isNew = false, isTold = false;
    if (std::exchange(press.isEnding, false)) {
      tell(TouchPhase::Ended, press.endUs);
      press.isDown = false;
    }
    for (auto& event : Input::keys()) {
      if (event.key != Key(keys[i]) || event.repeat || event.down == press.isDown) continue;
      if (event.down) {
        ++press.count;
        press.isDown = isNew = isTold = true;
        tell(TouchPhase::Began, event.timeUs);
      } else if (isNew) {
        press.isEnding = true;
        press.endUs = event.timeUs;
        break;
      } else {
        press.isDown = false;
        tell(TouchPhase::Ended, event.timeUs);
      }
    }
    if (press.isDown && !isTold) tell(TouchPhase::Stationary, 0);
  }
}
