/*
 * Update picks the playing streams that need pieces and refills them, on the caller's thread or
 * regularly on the Updater's.
 */
#include "device/native/updates.h"

#include <condition_variable>

#include "device/native/streams.h"

namespace Mina {

// A count, as several threads may update at once.
static std::atomic<int> updating = 0;
bool IsUpdating() { return updating > 0; }

int32_t Update() {
  struct Mark {
    Mark() { updating++; }
    ~Mark() { updating--; }
  } mark;
  ReturnLent();
  // Has a place for every possible play, so `count` can't run past it.
  std::array<int32_t, decltype(state.plays)::mostPlaces> hungry;
  size_t count = 0;
  {
    std::lock_guard lock(state.mutex);
    if (!IsUp()) return MINA_ERR_INIT_EMPTY;
    if (state.isHeld) return MINA_OK;
    state.plays.ForEach([&](int32_t id, Play& play) {
      if (!Living(id) || play.state != Play::Playing) return;
      play.halted = SecondsOf(play);
      ALint heard = 0;
      if (NeedsPieces(play)) alGetSourcei(play.source, AL_BUFFERS_PROCESSED, &heard);
      if (NeedsPieces(play) && (heard > 0 || !play.unused.empty())) hungry[count++] = id;
    });
  }
  // After the engine's lock is released, since Refill takes the decoder's lock before that one.
  std::for_each_n(hungry.begin(), count, Refill);
  return MINA_OK;
}

void Updater::Start(float period) {
  SetPeriod(period);
  if (IsRunning()) return;
  hasBegun_ = false;
  thread_ = std::jthread([this](const std::stop_token& stop) { Run(stop); });
}
void Updater::WaitForStart() const { hasBegun_.wait(false); }
// Assigning an empty thread asks the old one to stop and joins it, so an update under way is
// finished first.
void Updater::Stop() { thread_ = {}; }
bool Updater::IsRunning() const { return thread_.joinable(); }
// A NaN fails the comparison and gives 0.001 too.
void Updater::SetPeriod(float seconds) { period_ = seconds > 0.001f ? std::min(seconds, 1.0f) : 0.001f; }

void Updater::Run(const std::stop_token& stop) {
  hasBegun_ = true;
  hasBegun_.notify_all();
  std::mutex mutex;
  std::condition_variable_any wake;
  std::unique_lock lock(mutex);
  while (!stop.stop_requested()) {
    Update();
    // The condition is never true, so only the period's end or a stop ends the wait.
    wake.wait_for(lock, stop, std::chrono::duration<float>(period_), [] { return false; });
  }
}

}  // namespace Mina
