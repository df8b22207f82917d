#include "engine/core.h"

namespace engine {

namespace {

std::atomic<int64_t> clockUs = 0;
std::atomic<int64_t> dateMs = 0;
struct Frame {
  double now = 0, delta = 0, unscaledNow = 0, unscaledDelta = 0, scale = 1;
  int64_t number = 0;
} state;

}  // namespace

double Time::now() { return state.now; }
double Time::delta() { return state.delta; }
double Time::unscaledNow() { return state.unscaledNow; }
double Time::unscaledDelta() { return state.unscaledDelta; }
double Time::real() { return double(microseconds()) * 1e-6; }
int64_t Time::microseconds() { return clockUs; }
int64_t Time::unixMs() { return dateMs; }
int64_t Time::frame() { return state.number; }
double Time::scale() { return state.scale; }
void Time::setScale(double scale) { state.scale = scale; }

void Core::beginTime() {
  double now = Time::real();
  state.unscaledDelta = now - state.unscaledNow;
  state.delta = state.unscaledDelta * state.scale;
  state.unscaledNow = now;
  state.now += state.delta;
  ++state.number;
}
void Core::step(double seconds) {
  At::run(At::BeforeStep);
  clockUs += std::llround(seconds * 1e6);
  dateMs += std::llround(seconds * 1e3);
  frame();
}
void Core::setDate(int64_t unixMs) { dateMs = unixMs; }

}  // namespace engine
