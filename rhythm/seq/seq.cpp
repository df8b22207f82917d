/*
 * Offers charts and their play cursors as plain functions with numeric ids. Both lie in tables of
 * fixed size, made by seq_open; an id is a place there, free again after closing. A chart comes in
 * through OpenFile or OpenMemory and then OpenBytes, which has it read and keeps it. Calls that
 * answer with a status leave their errors for seq_error, while lookups and readings give null, 0
 * or a failure value and leave the last error alone. A cursor refers to its chart, so closing a
 * chart closes its cursors first.
 */
#include "rhythm/seq/seq.h"

#include <fstream>

#include "foundation/main_thread.h"
#include "foundation/uri.h"
#include "rhythm/seq/chart_file.h"
#include "rhythm/seq/chart_reader.h"
#include "rhythm/seq/cursor.h"

namespace {

constexpr uint64_t mostFileSize = 16 << 20;

// The tables never grow after seq_open, and an empty place is null. The charts lie on the heap, so
// the references that cursors hold to them stay valid.
struct Library {
  bool isOpened = false;
  int32_t lastError = SEQ_OK;
  std::vector<std::unique_ptr<Chart>> charts;  // an id is a place in these
  std::vector<std::unique_ptr<Cursor>> cursors;
};

Library& TheLibrary() {
  // Every use of the library's state passes here, which keeps it to one thread; it has no lock.
  AssertMainThread();
  static Library library;
  return library;
}

int32_t Answer(int32_t result) {
  // A success doesn't clear the last error; it stays until seq_error_clear, seq_close or the next
  // error.
  if (seq_is_error(result)) TheLibrary().lastError = result;
  return result;
}

template <class T>
T* At(const std::vector<std::unique_ptr<T>>& table, int32_t id) {
  return size_t(id) < table.size() ? table[size_t(id)].get() : nullptr;  // a negative id is a large one here
}
Chart* ChartOf(int32_t contextId) { return At(TheLibrary().charts, contextId); }
Cursor* CursorOf(int32_t seqId) { return At(TheLibrary().cursors, seqId); }

template <class Record>
const Record* RecordAt(const std::vector<Record>& records, int32_t id) {
  // For records whose id is their place, as the reader numbers tempos, events and measures.
  // Objects and channels have ids of their own and are searched for instead.
  return size_t(id) < records.size() ? &records[size_t(id)] : nullptr;
}

// Takes the first free place, whose number is the id.
template <class T>
int32_t Keep(std::vector<std::unique_ptr<T>>& table, std::unique_ptr<T> made) {
  // The caller must have asked IsFull before, as a full table has no place to write to. With 0 and
  // 2 taken the answer is 1, so ids of closed entries come again.
  auto free = std::find(table.begin(), table.end(), nullptr);
  *free = std::move(made);
  return int32_t(free - table.begin());
}
template <class T>
bool IsFull(const std::vector<std::unique_ptr<T>>& table) {
  return std::find(table.begin(), table.end(), nullptr) == table.end();
}

// --- Opening charts. These answer with an id or an error code.

int32_t OpenBytes(std::string_view file, const std::string& path = "") {
  auto& library = TheLibrary();
  if (!library.isOpened) return SEQ_ERROR_OPEN_NOT_OPENED;
  // Asked before the file is read, so that Keep below is sure to find a place.
  if (IsFull(library.charts)) return SEQ_ERROR_CONTEXT_FULL;
  auto chart = ReadChart(file);
  if (!chart) return SEQ_ERROR_DATA_BAD_FILE;
  if (!path.empty()) {
    chart->path = path;
    // Points at the chart's own copy, which lives as long as the record. The length below counts
    // the zero byte: 6 for `a.seq`.
    chart->info.path = chart->path.c_str();
    chart->info.pathLen = int32_t(chart->path.size()) + 1;
  }
  return Keep(library.charts, std::move(chart));
}

int32_t OpenMemory(const void* bytes, int64_t size) {
  if (!bytes) return SEQ_ERROR_STREAM_BAD_PTR;
  if (size < 1) return SEQ_ERROR_STREAM_BAD_SIZE;
  // The chart takes copies of what it needs, so the caller may free the bytes afterwards.
  return OpenBytes({static_cast<const char*>(bytes), size_t(size)});
}

int32_t OpenFile(const std::string& path) {
  if (!TheLibrary().isOpened) return SEQ_ERROR_OPEN_NOT_OPENED;
  if (path.empty()) return SEQ_ERROR_STREAM_BAD_PATH;
  std::error_code error;
  uint64_t size = std::filesystem::file_size(path, error);
  std::ifstream in(path, std::ios::binary);
  if (error || !in) return SEQ_ERROR_STREAM_CANNOT_OPEN;
  if (size > mostFileSize) return SEQ_ERROR_STREAM_SIZE_OVER;
  std::string bytes(size, '\0');
  if (!in.read(bytes.data(), std::streamsize(size))) return SEQ_ERROR_STREAM_READ_FAILED;
  return OpenBytes(bytes, path);
}

std::string TextOf(int32_t length, const void* bytes) {  // up to the zero byte, if there is one
  if (!bytes || length < 1) return "";
  auto* text = static_cast<const char*>(bytes);
  // strnlen doesn't read beyond the given length, so the text needs no zero byte: lengths 5 and 6
  // both give `a.seq`.
  return std::string(text, strnlen(text, size_t(length)));
}

// --- What cursors answer

template <class Result>
Result ReadingOf(int32_t seqId, double (Cursor::*read)() const) {
  auto* cursor = CursorOf(seqId);
  // An unknown id reads as 0. Whole-number results lose their fraction: tick 959.9 becomes 959.
  return cursor ? Result((cursor->*read)()) : 0;
}

const SEQEvent* EventOf(int32_t seqId, int32_t eventId) {
  auto* cursor = CursorOf(seqId);
  return cursor ? RecordAt(cursor->Of().events, eventId) : nullptr;
}

// A change answers with a status.
template <class Change>
int32_t Changed(int32_t seqId, Change change) {
  // Tells a closed library from a wrong id. Errors that the change itself answers with are kept
  // for seq_error too.
  if (!TheLibrary().isOpened) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  auto* cursor = CursorOf(seqId);
  return Answer(cursor ? change(*cursor) : SEQ_ERROR_SEQUENCER_BAD_ID);
}

float Nearness(double distance, double spanUp, double spanDown) {
  // The result is 1 at the place itself, 0 at the edge of the span and negative beyond: a distance
  // of 25 in a span of 100 gives 0.75. Distance 0 takes spanDown, and a span of 0 or less is a
  // failure.
  double span = distance > 0 ? spanUp : spanDown;
  return span > 0 ? float(1 - std::abs(distance) / span) : float(SEQ_FAILED);
}

}  // namespace

int32_t seq_open(int32_t contextCapacity, int32_t seqCapacity, int32_t streamCapacity) {
  auto& library = TheLibrary();
  if (library.isOpened) return Answer(SEQ_ERROR_OPEN_ALREADY);
  // The stream capacity is only checked; no table is made for it.
  if (std::min({contextCapacity, seqCapacity, streamCapacity}) < 1) return Answer(SEQ_ERROR_ARRAY_BAD_CAPACITY);
  library.isOpened = true;
  library.charts.resize(size_t(contextCapacity));
  library.cursors.resize(size_t(seqCapacity));
  return SEQ_OK;
}
// Frees charts and cursors at once, so ids and pointers handed out before are no longer valid. The
// last error goes as well.
void seq_close() { TheLibrary() = {}; }
uint8_t seq_is_opened() { return TheLibrary().isOpened; }
int32_t seq_error() { return TheLibrary().lastError; }
void seq_error_clear() { TheLibrary().lastError = SEQ_OK; }
uint64_t seq_platform_time_ms() { return uint64_t(Time::microseconds() / 1000); }

int32_t seq_context_open(const void* data) {
  if (!data) return Answer(SEQ_ERROR_STREAM_BAD_PTR);
  // No size is given, so it is taken from the header: the caller must provide a whole header and
  // as many bytes as it states. It is copied, since the data may not be aligned.
  ChartFile::Header header;
  std::memcpy(&header, data, sizeof(header));
  return Answer(OpenMemory(data, header.fileSize));
}
int32_t seq_context_open_from_stream(int32_t) {  // there is no call that opens one
  return Answer(seq_is_opened() ? SEQ_ERROR_STREAM_BAD_ID : SEQ_ERROR_OPEN_NOT_OPENED);
}
int32_t seq_context_open_from_file(int32_t pathLen, const void* path) {
  return Answer(OpenFile(TextOf(pathLen, path)));
}
int32_t seq_context_open_from_uri(int32_t uriLen, const void* uri) {
  auto text = TextOf(uriLen, uri);
  if (!text.empty() && !MakeFileUri::IsFileUri(text)) return Answer(SEQ_ERROR_STREAM_UNKNOWN_URI);
  // Cuts off the prefix. The minimum matters for an empty text, where substr would throw on a
  // start behind the end; OpenFile then answers for the empty path.
  return Answer(OpenFile(text.substr(std::min(text.size(), size_t(MakeFileUri::FILE_URI_START)))));
}
int32_t seq_context_open_advanced(int32_t streamType, int32_t, int32_t streamStart, int32_t streamSize, int32_t pathLen,
                                  const void* path) {
  if (streamType != SEQ_STREAM_TYPE_FILE && streamType != SEQ_STREAM_TYPE_MEM)
    return Answer(SEQ_ERROR_BACKEND_INVALID_TYPE);
  if (streamStart != 0) return Answer(SEQ_ERROR_STREAM_BAD_START);  // a chart is the whole of its file
  // For memory `path` is the chart itself and streamSize its length; for a file streamSize isn't
  // used.
  return Answer(streamType == SEQ_STREAM_TYPE_MEM ? OpenMemory(path, streamSize) : OpenFile(TextOf(pathLen, path)));
}
int32_t seq_context_close(int32_t contextId) {
  if (!seq_is_opened()) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  if (!ChartOf(contextId)) return Answer(SEQ_ERROR_CONTEXT_BAD_ID);
  // Cursors hold a reference to the chart, so they go first. The answer can be ignored: both of
  // its checks have just been passed here.
  seq_sequencer_close_all_by_context(contextId);
  TheLibrary().charts[size_t(contextId)].reset();
  return SEQ_OK;
}
int32_t seq_context_close_all(int32_t) {
  if (!seq_is_opened()) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  seq_sequencer_close_all(0);
  for (auto& chart : TheLibrary().charts) chart.reset();
  return SEQ_OK;
}
uint8_t seq_context_is_opened(int32_t contextId) { return ChartOf(contextId) != nullptr; }

// The record belongs to the chart, so the pointer is good until the chart is closed. This holds
// for the records below too.
const SEQInfo* seq_context_get_info(int32_t contextId) {
  auto* chart = ChartOf(contextId);
  return chart ? &chart->info : nullptr;
}
const SEQTempo* seq_context_get_tempo(int32_t contextId, int32_t tempoId) {
  auto* chart = ChartOf(contextId);
  return chart ? RecordAt(chart->tempos, tempoId) : nullptr;
}
const SEQObject* seq_context_get_object(int32_t contextId, int32_t objectId) {
  auto* chart = ChartOf(contextId);
  return chart ? chart->Object(objectId) : nullptr;
}
const SEQChannel* seq_context_get_channel(int32_t contextId, int32_t channelId) {
  auto* chart = ChartOf(contextId);
  return chart ? chart->Channel(channelId) : nullptr;
}
const SEQEvent* seq_context_get_event(int32_t contextId, int32_t eventId) {
  auto* chart = ChartOf(contextId);
  return chart ? RecordAt(chart->events, eventId) : nullptr;
}
const SEQMeasure* seq_context_get_measure(int32_t contextId, int32_t measureId) {
  auto* chart = ChartOf(contextId);
  return chart ? RecordAt(chart->measures, measureId) : nullptr;
}

float seq_calc_convert_tick_to_sec(int32_t contextId, int32_t tick) {
  auto* chart = ChartOf(contextId);
  return chart ? float(chart->SecOf(tick)) : 0;
}
int32_t seq_calc_convert_sec_to_tick(int32_t contextId, float sec) {
  auto* chart = ChartOf(contextId);
  if (!chart || !std::isfinite(sec) || sec < 0) return SEQ_FAILED;
  // Limited before the cast, since casting a double beyond the range of int32_t has no defined
  // result.
  return int32_t(std::min(std::round(chart->TickOf(sec)), double(INT32_MAX)));
}

int32_t seq_sequencer_open(int32_t contextId, int32_t tick, int32_t viewEventCapacity) {
  auto& library = TheLibrary();
  if (!library.isOpened) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  auto* chart = ChartOf(contextId);
  if (!chart) return Answer(SEQ_ERROR_CONTEXT_BAD_ID);
  // Only checked: the cursor makes room for as many events as the chart has.
  if (viewEventCapacity < 1) return Answer(SEQ_ERROR_ARRAY_BAD_CAPACITY);
  if (IsFull(library.cursors)) return Answer(SEQ_ERROR_SEQUENCER_FULL);
  return Keep(library.cursors, std::make_unique<Cursor>(*chart, tick));
}
int32_t seq_sequencer_close(int32_t seqId) {
  return Changed(seqId, [&](Cursor&) {
    TheLibrary().cursors[size_t(seqId)].reset();
    return SEQ_OK;
  });
}
int32_t seq_sequencer_close_all(int32_t) {
  if (!seq_is_opened()) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  for (auto& cursor : TheLibrary().cursors) cursor.reset();
  return SEQ_OK;
}
int32_t seq_sequencer_close_all_by_context(int32_t contextId) {
  if (!seq_is_opened()) return Answer(SEQ_ERROR_OPEN_NOT_OPENED);
  auto* chart = ChartOf(contextId);
  if (!chart) return Answer(SEQ_ERROR_CONTEXT_BAD_ID);
  for (auto& cursor : TheLibrary().cursors)
    if (cursor && &cursor->Of() == chart) cursor.reset();
  return SEQ_OK;
}
uint8_t seq_sequencer_is_opened(int32_t seqId) { return CursorOf(seqId) != nullptr; }

int32_t seq_sequencer_seek(int32_t seqId, int32_t tick) {
  return Changed(seqId, [&](Cursor& cursor) {
    cursor.Seek(tick, Time::microseconds());
    return SEQ_OK;
  });
}
int32_t seq_sequencer_play(int32_t seqId) {
  return Changed(seqId, [](Cursor& cursor) {
    if (cursor.State() == SEQ_STATE_PLAYING) return SEQ_ERROR_SEQUENCER_PLAY_ALREADY;
    // Goes on from where the cursor stands, also after a stop, since Hold leaves the position
    // alone. To begin again, seek to 0.
    cursor.Play(Time::microseconds());
    return SEQ_OK;
  });
}
int32_t seq_sequencer_stop(int32_t seqId) {
  return Changed(seqId, [](Cursor& cursor) {
    if (cursor.State() == SEQ_STATE_STOP) return SEQ_ERROR_SEQUENCER_STOP_ALREADY;
    cursor.Hold(SEQ_STATE_STOP);
    return SEQ_OK;
  });
}
int32_t seq_sequencer_pause(int32_t seqId) {
  return Changed(seqId, [](Cursor& cursor) {
    if (cursor.State() == SEQ_STATE_PAUSED) return SEQ_ERROR_SEQUENCER_PAUSE_ALREADY;
    if (cursor.State() == SEQ_STATE_STOP) return SEQ_ERROR_SEQUENCER_NOT_PLAYING;
    cursor.Hold(SEQ_STATE_PAUSED);
    return SEQ_OK;
  });
}
int32_t seq_sequencer_state(int32_t seqId) {
  return Changed(seqId, [](Cursor& cursor) { return cursor.State(); });
}
int32_t seq_sequencer_update(int32_t seqId) {
  return Changed(seqId, [](Cursor& cursor) {
    cursor.Update(Time::microseconds());
    // 1 while ticks remain, 0 at the end. A playing cursor still counts as playing there until it
    // is stopped or paused.
    return cursor.IsEnd() ? 0 : 1;
  });
}

uint8_t seq_sequencer_view_event(int32_t seqId, int32_t tickStart, int32_t duration, uint8_t isSkip,
                                 int32_t beforeStartEventId) {
  auto* cursor = CursorOf(seqId);
  // isSkip drops events that ended before the cursor's position, so update or seek first. The list
  // stays as it is until the next call.
  if (cursor) cursor->LookAt(tickStart, duration, isSkip, beforeStartEventId);
  return cursor != nullptr;
}
int32_t seq_sequencer_view_event_count(int32_t seqId) {
  auto* cursor = CursorOf(seqId);
  return cursor ? int32_t(cursor->View().size()) : 0;
}
int32_t seq_sequencer_view_event_id(int32_t seqId, int32_t index) {
  auto* cursor = CursorOf(seqId);
  auto* id = cursor ? RecordAt(cursor->View(), index) : nullptr;
  return id ? *id : SEQ_INVALID;
}
const SEQEvent* seq_sequencer_view_event_get(int32_t seqId, int32_t index) {
  return EventOf(seqId, seq_sequencer_view_event_id(seqId, index));
}

float seq_sequencer_event_timing_by_tick(int32_t seqId, int32_t eventId, int32_t tickStart, int32_t durationUp,
                                         int32_t durationDown) {
  auto* event = EventOf(seqId, eventId);
  return event ? Nearness(double(event->tick) - tickStart, durationUp, durationDown) : float(SEQ_FAILED);
}
float seq_sequencer_event_timing_by_sec(int32_t seqId, int32_t eventId, float secStart, float secUp, float secDown) {
  auto* event = EventOf(seqId, eventId);
  return event ? Nearness(double(event->sec) - secStart, secUp, secDown) : float(SEQ_FAILED);
}

int32_t seq_sequencer_get_cur_tick(int32_t seqId) { return ReadingOf<int32_t>(seqId, &Cursor::Tick); }
double seq_sequencer_get_cur_tick_real(int32_t seqId) { return ReadingOf<double>(seqId, &Cursor::Tick); }
float seq_sequencer_get_cur_sec(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::Sec); }
int32_t seq_sequencer_get_cur_ms(int32_t seqId) { return ReadingOf<int32_t>(seqId, &Cursor::Ms); }
double seq_sequencer_get_cur_normalized_time(int32_t seqId) {
  return ReadingOf<double>(seqId, &Cursor::NormalizedTime);
}
// With 3840 ticks a measure from tick 0, tick 5760 is measure 1.5. Each tempo begins a new
// measure, so one that was cut short counts as whole.
float seq_sequencer_get_cur_measure(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::Measure); }
float seq_sequencer_get_cur_beat(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::Beat); }
int32_t seq_sequencer_get_cur_tick_in_beat(int32_t seqId) { return ReadingOf<int32_t>(seqId, &Cursor::TickInBeat); }
float seq_sequencer_get_cur_beat_in_measure(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::BeatInMeasure); }
int32_t seq_sequencer_get_cur_tick_in_measure(int32_t seqId) {
  return ReadingOf<int32_t>(seqId, &Cursor::TickInMeasure);
}
float seq_sequencer_get_cur_measure_in_tempo(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::MeasureInTempo); }
float seq_sequencer_get_cur_beat_in_tempo(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::BeatInTempo); }
int32_t seq_sequencer_get_cur_tick_in_tempo(int32_t seqId) { return ReadingOf<int32_t>(seqId, &Cursor::TickInTempo); }
// The share of the measure that has passed: 0.25 at tick 4800 with 3840 a measure, where the beat
// of 960 stands at 0.
float seq_sequencer_get_cur_measure_timing_01(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::Measure01); }
float seq_sequencer_get_cur_beat_timing_01(int32_t seqId) { return ReadingOf<float>(seqId, &Cursor::Beat01); }
int32_t seq_sequencer_get_cur_tempo_id(int32_t seqId) {
  auto* tempo = seq_sequencer_get_cur_tempo(seqId);
  return tempo ? tempo->tempoId : SEQ_INVALID;
}
const SEQTempo* seq_sequencer_get_cur_tempo(int32_t seqId) {
  auto* cursor = CursorOf(seqId);
  // Not null for an open cursor, as the reader turns down charts without a tempo.
  return cursor ? &cursor->Tempo() : nullptr;
}
