/*
 * Keeps a position in a chart and lists events by tick. While playing, Update reckons the position
 * from the moment and second that Play noted, so errors of single steps don't add up.
 */
#include "rhythm/seq/cursor.h"

Cursor::Cursor(const Chart& chart, int32_t tick) : chart_(chart) {
  view_.reserve(chart.events.size());  // a long note can keep them all in view, and looking must not allocate
  Seek(tick, 0);
}

void Cursor::Play(int64_t now) {
  state_ = SEQ_STATE_PLAYING;
  playedFrom_ = now;
  playedFromSec_ = sec_;
}

void Cursor::Seek(int32_t tick, int64_t now) {
  tick_ = std::clamp(tick, 0, chart_.info.tickLength);
  sec_ = chart_.SecOf(tick_);
  // Starts anew from here, or the next Update would go back to the old course.
  if (state_ == SEQ_STATE_PLAYING) Play(now);
}

void Cursor::Update(int64_t now) {
  if (state_ != SEQ_STATE_PLAYING) return;
  sec_ = std::min(playedFromSec_ + double(now - playedFrom_) * 1e-6, chart_.info.secLength);
  tick_ = std::min(chart_.TickOf(sec_), double(chart_.info.tickLength));
}

void Cursor::LookAt(int32_t tickStart, int32_t duration, bool isSkip, int32_t first) {
  view_.clear();
  auto& events = chart_.events;
  // In 64 bits, as the sum may exceed 32.
  int64_t tickEnd = int64_t(tickStart) + duration;
  auto event = std::ranges::lower_bound(events, tickStart, {}, &SEQEvent::tick);
  // Ids are places in the list, so the later of both starts meets both conditions.
  event = std::max(event, events.begin() + std::clamp(first, 0, int32_t(events.size())));
  for (; event != events.end() && event->tick <= tickEnd; ++event)
    if (!isSkip || event->tickEnd >= tick_) view_.push_back(event->eventId);
}
