/*
 * Ties a library cursor to the chart it runs over and to the event ids last gathered from it. Open
 * sets Context, which the end test and the setters by second or by part of the chart need. Close
 * ends the cursor and empties the list, but doesn't close the chart.
 */
#include "rhythm/seq/seq_sequencer.h"

namespace SEQ {

Shared<SeqSequencer> SeqSequencer::Link(int32_t seqId) {
  if (seqId < 0) return {};
  auto sequencer = std::make_shared<SeqSequencer>();
  sequencer->SeqId = seqId;
  return sequencer;
}

void SeqSequencer::Open(Shared<SeqContext> context, int32_t tick, int32_t viewEventCapacity) {
  Close();
  if (!context) throw NullArgument("a sequencer needs a chart");
  SeqId = seq_sequencer_open(context->ContextId, tick, viewEventCapacity);
  if (!IsOpened())
    throw std::runtime_error(
        fmt::format("seq.seq_sequencer_open({}, {}, {}) = {}", context->ContextId, tick, viewEventCapacity, SeqId));
  // Moved only now, as the error text above still reads context; from here on it is empty, so the
  // next line goes through Context.
  Context = std::move(context);
  ViewEventList.Reserve(std::max(viewEventCapacity, Context->Info()->eventCount));  // so that no frame has to grow it
}

void SeqSequencer::Close() {
  if (IsOpened()) seq_sequencer_close(SeqId);
  SeqId = SEQ_INVALID;
  ViewEventList.Clear();
}

bool SeqSequencer::Stop() {
  ViewEventList.Clear();
  return seq_is_ok(seq_sequencer_stop(SeqId));
}

bool SeqSequencer::IsEnd() const { return Tick() >= TickLength(); }

bool SeqSequencer::ViewEvent(int32_t tickStart, int32_t duration, bool isSkip, int32_t beforeStartEventId) {
  // Emptied first, so that a failed gathering doesn't leave the former ids behind.
  ViewEventList.Clear();
  if (!seq_sequencer_view_event(SeqId, tickStart, duration, isSkip, beforeStartEventId)) return false;
  int32_t count = seq_sequencer_view_event_count(SeqId);
  for (int32_t i = 0; i < count; i++) ViewEventList.Add(seq_sequencer_view_event_id(SeqId, i));
  return true;
}

void SeqSequencer::SetSec(float sec) {
  int32_t tick = Chart().SecToTick(sec);
  // A second that can't be converted gives -1, and the cursor stays put.
  if (tick >= 0) SetTick(tick);
}

// The cast drops the fraction: 0.5 of 1001 ticks seeks to 500.
void SeqSequencer::SetNormalizedTime(double part) { SetTick(int32_t(std::clamp(part, 0., 1.) * TickLength())); }

// Link sets no Context, so a linked sequencer throws here until one is assigned.
const SeqContext& SeqSequencer::Chart() const {
  if (!Context) throw InvalidOperation("the sequencer has no chart");
  return *Context;
}

int32_t SeqSequencer::TickLength() const {
  auto* info = Chart().Info();
  if (!info) throw InvalidOperation("the sequencer's chart is closed");
  return info->tickLength;
}

}  // namespace SEQ
