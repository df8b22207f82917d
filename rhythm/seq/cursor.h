#pragma once
#include "rhythm/seq/chart.h"

// A play cursor over a chart. `now` is in microseconds of a steady clock.
class Cursor {
 public:
  Cursor(const Chart& chart, int32_t tick);

  const Chart& Of() const { return chart_; }
  int32_t State() const { return state_; }  // SEQ_STATE_...
  void Play(int64_t now);
  void Hold(int32_t state) { state_ = state; }  // stopped or paused

  // Where it stands. Only these two move it.
  void Seek(int32_t tick, int64_t now);
  void Update(int64_t now);
  double Tick() const { return tick_; }
  double Sec() const { return sec_; }
  double Ms() const { return sec_ * 1000 + 1e-6; }  // 1.5 s are 1500 ms, not 1499.999...
  double NormalizedTime() const { return tick_ / chart_.info.tickLength; }
  bool IsEnd() const { return tick_ >= chart_.info.tickLength; }
  const SEQTempo& Tempo() const { return chart_.TempoAt(tick_); }
  double TickInTempo() const { return tick_ - Tempo().tick; }
  double TickInMeasure() const { return std::fmod(TickInTempo(), Tempo().tickPerMeasure); }
  double TickInBeat() const { return std::fmod(TickInTempo(), chart_.info.tickPerBeat); }
  double Measure() const { return Tempo().measureStart + MeasureInTempo(); }
  double MeasureInTempo() const { return TickInTempo() * Tempo().measurePerTick; }
  double Measure01() const { return TickInMeasure() * Tempo().measurePerTick; }
  double Beat() const { return tick_ * chart_.info.beatPerTick; }
  double BeatInTempo() const { return TickInTempo() * chart_.info.beatPerTick; }
  double BeatInMeasure() const { return TickInMeasure() * chart_.info.beatPerTick; }
  double Beat01() const { return TickInBeat() * chart_.info.beatPerTick; }

  // The events with tickStart <= tick <= tickStart + duration, from the id `first` on.
  const std::vector<int32_t>& View() const { return view_; }
  void LookAt(int32_t tickStart, int32_t duration, bool isSkip, int32_t first);

 private:
  const Chart& chart_;
  int32_t state_ = SEQ_STATE_STOP;
  double tick_ = 0, sec_ = 0;
  int64_t playedFrom_ = 0;  // while it plays: the moment at which it stood at `playedFromSec_`
  double playedFromSec_ = 0;
  std::vector<int32_t> view_;
};
