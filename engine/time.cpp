#include "engine/core.h"

namespace engine {

namespace {

std::atomic<std::chrono::steady_clock::time_point> began = std::chrono::steady_clock::now();
std::atomic<bool> stepped = false;
std::atomic<int64_t> steppedUs = 0;
std::atomic<int64_t> dateAtStart = 0;  // headless

struct Frame {
  double now = 0, delta = 0, unscaledNow = 0, unscaledDelta = 0, scale = 1;
  int64_t number = 0;
  double steps = 0;  // their exact sum: 60 steps of 1/60 s make a second
} state;

int64_t systemDate() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

// Of the players' day, UTC+9, on which the process began: no test runs into the next one, whenever it starts.
int64_t noon() {
  constexpr int64_t hour = 3'600'000, day = 24 * hour, ahead = 9 * hour;
  static const int64_t today = (systemDate() + ahead) / day * day - ahead;
  return today + day / 2;
}

}  // namespace

double Time::now() { return state.now; }
double Time::delta() { return state.delta; }
double Time::unscaledNow() { return state.unscaledNow; }
double Time::unscaledDelta() { return state.unscaledDelta; }
double Time::real() { return double(microseconds()) * 1e-6; }
int64_t Time::microseconds() {
  using namespace std::chrono;
  return stepped ? steppedUs.load()
                 : duration_cast<std::chrono::microseconds>(steady_clock::now() - began.load()).count();
}
int64_t Time::withSleepMs() {
  if (stepped) return steppedUs / 1000;
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return int64_t(now.tv_sec) * 1000 + now.tv_nsec / 1'000'000;
}
int64_t Time::unixMs() { return stepped ? dateAtStart + steppedUs / 1000 : systemDate(); }
int64_t Time::frame() { return state.number; }
double Time::scale() { return state.scale; }
void Time::setScale(double scale) { state.scale = std::max(scale, 0.0); }

void Core::startClock(bool headless) {
  state = {};
  stepped = headless;
  steppedUs = 0;
  dateAtStart = noon();
  began = std::chrono::steady_clock::now();
}

void Core::setDate(int64_t unixMs) { dateAtStart = unixMs - steppedUs / 1000; }

void Core::step(double seconds) {
  At::run(At::BeforeStep);
  state.steps += seconds;
  steppedUs = std::llround(state.steps * 1e6);
  if (!paused()) frame();
}

void Core::beginTime() {
  double now = Time::real();
  state.unscaledDelta = now - state.unscaledNow;
  state.delta = state.unscaledDelta * state.scale;
  state.unscaledNow = now;
  state.now += state.delta;
  ++state.number;
}

}  // namespace engine
