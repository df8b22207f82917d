#pragma once
#include "foundation/collections/fast_array.h"
#include "rhythm/seq/seq_context.h"

namespace SEQ {

// A play cursor over a chart, and the clock of every play: while it plays, each Update moves it to the present moment,
// and until the next one all its readings belong to that moment. Pause and Stop leave it where it is.
//
// Whoever holds it closes it, before its chart.
class SeqSequencer {
 public:
  Shared<SeqContext> Context;
  int32_t SeqId = SEQ_INVALID;
  FastValueArray<int32_t> ViewEventList;  // event ids, of the last ViewEvent
  bool IsOpened() const { return SeqId >= 0; }

  static Shared<SeqSequencer> Link(int32_t seqId);  // takes over an id; null for an error code
  void Open(Shared<SeqContext> context, int32_t tick, int32_t viewEventCapacity);  // throws when it fails
  void Close();

  bool Play() { return seq_is_ok(seq_sequencer_play(SeqId)); }
  bool Pause() { return seq_is_ok(seq_sequencer_pause(SeqId)); }
  bool Stop();
  int32_t Update() { return seq_sequencer_update(SeqId); }  // below 1: the chart is over

  int32_t State() const { return seq_sequencer_state(SeqId); }
  bool IsPlaying() const { return State() == SEQ_STATE_PLAYING; }
  bool IsPaused() const { return State() == SEQ_STATE_PAUSED; }
  bool IsStopped() const { return !IsPlaying() && !IsPaused(); }
  bool IsEnd() const;

  // Gathers the events with tickStart <= tick <= tickStart + duration in ViewEventList, ascending, from
  // `beforeStartEventId` on. `isSkip` leaves out those that ended before the cursor.
  bool ViewEvent(int32_t tickStart, int32_t duration, bool isSkip, int32_t beforeStartEventId);

  int32_t Tick() const { return seq_sequencer_get_cur_tick(SeqId); }
  double TickReal() const { return seq_sequencer_get_cur_tick_real(SeqId); }
  float Sec() const { return seq_sequencer_get_cur_sec(SeqId); }
  int32_t Ms() const { return seq_sequencer_get_cur_ms(SeqId); }
  double NormalizedTime() const { return seq_sequencer_get_cur_normalized_time(SeqId); }  // 0 to 1
  void SetTick(int32_t tick) { seq_sequencer_seek(SeqId, tick); }
  void SetTickReal(double tick) { SetTick(int32_t(tick)); }
  void SetSec(float sec);
  void SetMs(int32_t ms) { SetSec(float(ms) * SEQ_TIME_SEC_PER_MS_REAL_F); }
  void SetNormalizedTime(double part);

  float Measure() const { return seq_sequencer_get_cur_measure(SeqId); }
  float Beat() const { return seq_sequencer_get_cur_beat(SeqId); }
  int32_t TickInBeat() const { return seq_sequencer_get_cur_tick_in_beat(SeqId); }
  float BeatInMeasure() const { return seq_sequencer_get_cur_beat_in_measure(SeqId); }
  int32_t TickInMeasure() const { return seq_sequencer_get_cur_tick_in_measure(SeqId); }
  float MeasureInTempo() const { return seq_sequencer_get_cur_measure_in_tempo(SeqId); }
  float BeatInTempo() const { return seq_sequencer_get_cur_beat_in_tempo(SeqId); }
  int32_t TickInTempo() const { return seq_sequencer_get_cur_tick_in_tempo(SeqId); }
  float Measure01() const { return seq_sequencer_get_cur_measure_timing_01(SeqId); }  // how much of it has passed
  float Beat01() const { return seq_sequencer_get_cur_beat_timing_01(SeqId); }

  int32_t TempoId() const { return seq_sequencer_get_cur_tempo_id(SeqId); }
  const SEQTempo* GetTempo(int32_t /*id*/) const { return seq_sequencer_get_cur_tempo(SeqId); }  // at the cursor
  const SEQTempo* GetTempoContext(int32_t id) const { return Chart().GetTempo(id); }

 private:
  const SeqContext& Chart() const;  // throws when there is none
  int32_t TickLength() const;
};

}  // namespace SEQ

using SEQ::SeqSequencer;
