#pragma once
#include <cstdint>

#include "rhythm/seq/seq_const.h"

// The chart library: it keeps charts, called contexts, and play cursors over them, called sequencers, and hands out
// small ids for both. The game uses them through SeqContext and SeqSequencer.
//
// Main thread, but for seq_platform_time_ms. An id that names nothing gives null, 0 or -1, and an error code where the
// result is a status. Records lie in the library's memory and live as long as their chart is open.
extern "C" {

struct SEQInfo {
  int32_t layout;      // SEQ_DATA_LAYOUT_...
  int32_t tickLength;  // of the chart
  double secLength;
  int32_t tickPerBeat;
  int32_t padd_0;
  double beatPerTick;
  int32_t tempoCount;
  int32_t objectCount;
  int32_t channelCount;
  int32_t eventCount;
  int32_t measureCount;
  int32_t beatCount;
  int32_t type;  // 104, 107 or 113: the chart is for 4, 7 or 13 lanes
  int32_t padd_1;
  int32_t pathLen;
  int32_t padd__0;
  const char* path;  // of the file
};

// From one change of the tempo to the next. It begins a measure.
struct SEQTempo {
  int32_t tick;
  int32_t tickEnd;
  float sec;
  float secEnd;
  double beatPerMinute;
  int32_t beatPerMeasure;
  int32_t padd_0;
  double measurePerBeat;
  double measurePerTick;
  int32_t tickPerMeasure;
  int32_t padd_1;
  double beatPerSec;
  double secPerBeat;
  double tickPerSec;
  double secPerTick;
  double measurePerSec;
  double secPerMeasure;
  int32_t measureStart;  // the first one's id
  int32_t measureCount;
  int32_t tempoId;
  int32_t padd__0;
  double calculatedStartTick;
};

// Something that events refer to, like the song.
struct SEQObject {
  int32_t property;
  int32_t dataLen;
  const void* data;
  int32_t padd_0;
  int32_t objectId;
  int32_t padd__0;
};

// A note, or another moment of the chart. Ids ascend with the ticks.
struct SEQEvent {
  int32_t tick;
  int32_t duration;  // in ticks
  int32_t channelId;
  int32_t objectId;
  int32_t property;  // what kind of note it is
  int32_t padd_0;
  int32_t eventId;
  int32_t tickEnd;
  float sec;
  float secEnd;
  int32_t indexInChannel;
  int32_t padd__0;
};

// A lane, when its id is below 13.
struct SEQChannel {
  int32_t eventCount;
  int32_t property;
  int32_t channelId;
  int32_t padd__0;
  const SEQEvent* const* events;
  int32_t padd__1;
};

struct SEQMeasure {
  int32_t measureId;
  int32_t tempoId;
  int32_t tick;
  int32_t eventStartId;  // without events: the next one
  int32_t eventCount;
  int32_t padd__0;
};

// --- The library
int32_t seq_open(int32_t contextCapacity, int32_t seqCapacity, int32_t streamCapacity);
void seq_close();
uint8_t seq_is_opened();
int32_t seq_error();  // the last negative answer
void seq_error_clear();
uint64_t seq_platform_time_ms();  // a steady clock. Any thread, and also while the library is closed

// --- Charts. The openers answer with a context id. A length counts the zero byte at the text's end.
int32_t seq_context_open(const void* data);  // memory of the program itself: its size is taken from the chart
int32_t seq_context_open_from_stream(int32_t streamId);
int32_t seq_context_open_from_file(int32_t pathLen, const void* path);
int32_t seq_context_open_from_uri(int32_t uriLen, const void* uri);  // "file://" and the path, taken literally
int32_t seq_context_open_advanced(int32_t streamType, int32_t streamOptionFlag, int32_t streamStart, int32_t streamSize,
                                  int32_t pathLen, const void* path);  // SEQ_STREAM_TYPE_MEM: `path` is the memory
int32_t seq_context_close(int32_t contextId);                          // its sequencers too
int32_t seq_context_close_all(int32_t contextId);                      // every one, whatever the id
uint8_t seq_context_is_opened(int32_t contextId);

const SEQInfo* seq_context_get_info(int32_t contextId);
const SEQTempo* seq_context_get_tempo(int32_t contextId, int32_t tempoId);
const SEQObject* seq_context_get_object(int32_t contextId, int32_t objectId);
const SEQChannel* seq_context_get_channel(int32_t contextId, int32_t channelId);
const SEQEvent* seq_context_get_event(int32_t contextId, int32_t eventId);
const SEQMeasure* seq_context_get_measure(int32_t contextId, int32_t measureId);

// Behind the chart's end its last tempo goes on.
float seq_calc_convert_tick_to_sec(int32_t contextId, int32_t tick);
int32_t seq_calc_convert_sec_to_tick(int32_t contextId, float sec);  // the nearest; -1 for a second that can't be

// --- Cursors. One moves in real time while it plays; pause and stop leave it where it is.
int32_t seq_sequencer_open(int32_t contextId, int32_t tick, int32_t viewEventCapacity);
int32_t seq_sequencer_close(int32_t seqId);
int32_t seq_sequencer_close_all(int32_t seqId);  // every one, whatever the id
int32_t seq_sequencer_close_all_by_context(int32_t contextId);
uint8_t seq_sequencer_is_opened(int32_t seqId);
int32_t seq_sequencer_seek(int32_t seqId, int32_t tick);
int32_t seq_sequencer_play(int32_t seqId);
int32_t seq_sequencer_stop(int32_t seqId);
int32_t seq_sequencer_pause(int32_t seqId);
int32_t seq_sequencer_state(int32_t seqId);   // SEQ_STATE_...
int32_t seq_sequencer_update(int32_t seqId);  // moves the cursor to the present moment; 0 at the chart's end

// Gathers the events with tickStart <= tick <= tickStart + duration, from `beforeStartEventId` on. `isSkip` leaves out
// those that ended before the cursor.
uint8_t seq_sequencer_view_event(int32_t seqId, int32_t tickStart, int32_t duration, uint8_t isSkip,
                                 int32_t beforeStartEventId);
int32_t seq_sequencer_view_event_count(int32_t seqId);
int32_t seq_sequencer_view_event_id(int32_t seqId, int32_t index);
const SEQEvent* seq_sequencer_view_event_get(int32_t seqId, int32_t index);

// How near an event is to a moment: 1 at it, falling to 0 over the span before or behind it. -1: further away.
float seq_sequencer_event_timing_by_tick(int32_t seqId, int32_t eventId, int32_t tickStart, int32_t durationUp,
                                         int32_t durationDown);
float seq_sequencer_event_timing_by_sec(int32_t seqId, int32_t eventId, float secStart, float secUp, float secDown);

// Where the cursor stands. Between two updates or seeks all of these describe one moment.
int32_t seq_sequencer_get_cur_tick(int32_t seqId);
double seq_sequencer_get_cur_tick_real(int32_t seqId);
float seq_sequencer_get_cur_sec(int32_t seqId);
int32_t seq_sequencer_get_cur_ms(int32_t seqId);
double seq_sequencer_get_cur_normalized_time(int32_t seqId);  // 0 to 1
float seq_sequencer_get_cur_measure(int32_t seqId);
float seq_sequencer_get_cur_beat(int32_t seqId);
int32_t seq_sequencer_get_cur_tick_in_beat(int32_t seqId);
float seq_sequencer_get_cur_beat_in_measure(int32_t seqId);
int32_t seq_sequencer_get_cur_tick_in_measure(int32_t seqId);
float seq_sequencer_get_cur_measure_in_tempo(int32_t seqId);
float seq_sequencer_get_cur_beat_in_tempo(int32_t seqId);
int32_t seq_sequencer_get_cur_tick_in_tempo(int32_t seqId);
float seq_sequencer_get_cur_measure_timing_01(int32_t seqId);  // the part of the measure that has passed
float seq_sequencer_get_cur_beat_timing_01(int32_t seqId);
int32_t seq_sequencer_get_cur_tempo_id(int32_t seqId);
const SEQTempo* seq_sequencer_get_cur_tempo(int32_t seqId);

}  // extern "C"

inline bool seq_is_ok(int32_t id) { return id >= 0; }
inline bool seq_is_error(int32_t id) { return id < 0; }
inline bool seq_is_warning(int32_t id) { return id >= SEQ_WARNING; }
